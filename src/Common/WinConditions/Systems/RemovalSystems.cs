/*
 * Requests the destruction of the characters of players who have won, passed or dropped. The base
 * class owns the loop: a subclass chooses its players by tag in Players, and tells in IsDone who
 * is done and since when. If that tick is valid, the base class lets a delay from the game rules
 * go by first. Characters that no longer exist are skipped, so a request is not repeated once the
 * character is gone.
 */
namespace Pexa.Common.WinConditions.Systems;

/// <summary>Removes the characters of players whose round is over.</summary>
public abstract class RemovalSystem : SystemBase
{
    Query _players = null!;

    protected override void OnCreate() => _players = Players(Query().All<CharacterLink>());

    /// <summary>
    /// Called from the base OnCreate. It must add the tag that IsDone reads from the row.
    /// </summary>
    protected abstract QueryBuilder Players(QueryBuilder players);

    /// <summary>Whether the character can be removed. If `since` is valid, it is removed some time after that tick,
    /// otherwise at once.</summary>
    protected abstract bool IsDone(in Row player, out NetworkTick since);

    protected override void OnUpdate()
    {
        // The requests are only recorded in the loop and carried out by Playback, once the walk
        // over the query has ended.
        using var commands = World.NewCommands();
        foreach (var row in _players)
        {
            var character = row.Get<CharacterLink>().CharacterEntity;
            // The delay is looked at last and only for a valid tick, because it reads singletons
            // that RemoveDroppedSystem does not require.
            if (!IsDone(row, out var since) || !World.Exists(character) || since.IsValid && IsTooEarly(since))
                continue;
            RequestUtility.NewPrediction(commands, new DestroyCharacterRequest { Character = character });
        }
        commands.Playback();
    }

    bool IsTooEarly(NetworkTick since)
    {
        var delay = TimeExtensions.TicksByRate(
            World.Singleton<GameRuleComponent>().CharacterDestroyAfterWinDelay,
            World.Singleton<TickRate>().SimulationTickRate
        );
        // With a win at tick 100 and a delay of 60 ticks, the character stays through tick 159 and
        // goes at 160.
        return since.Add(delay).IsNewerThan(World.Singleton<WorldContext>().CurrentTick);
    }

    /// <summary>
    /// For subclasses whose IsDone can give a valid tick, as IsTooEarly reads these singletons.
    /// </summary>
    protected void RequireRules()
    {
        Require<TickRate>();
        Require<GameRuleComponent>();
        Require<WorldContext>();
    }
}

[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedGroup>(Last = true)]
[After<PredictedRequestSystemGroup>]
[Before<EndPredictedSimulationSystemGroup>]
public sealed class RemoveWinnersSystem : RemovalSystem
{
    protected override void OnCreate()
    {
        base.OnCreate();
        RequireRules();
    }

    protected override QueryBuilder Players(QueryBuilder players) => players.All<WinnerTag>();

    protected override bool IsDone(in Row player, out NetworkTick since)
    {
        since = player.Get<WinnerTag>().Tick;
        return player.Get<WinnerTag>().IsWinner;
    }
}

/// <summary>
/// In a ranked round, players can pass well before they win, so here the delay counts from the tick
/// of passing.
/// </summary>
[RunsIn(WorldKind.Server)]
[InGroup<PredictedGroup>(Last = true)]
[After<PredictedRequestSystemGroup>]
[Before<EndPredictedSimulationSystemGroup>]
public sealed class RemovePassedSystem : RemovalSystem
{
    protected override void OnCreate()
    {
        base.OnCreate();
        RequireRules();
    }

    protected override QueryBuilder Players(QueryBuilder players) => players.All<PassedTag>();

    protected override bool IsDone(in Row player, out NetworkTick since)
    {
        since = player.Get<PassedTag>().Tick;
        return player.Get<PassedTag>().IsPassed;
    }
}

[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedGroup>(Last = true)]
[After<PredictedRequestSystemGroup>]
[Before<EndPredictedSimulationSystemGroup>]
public sealed class RemoveDroppedSystem : RemovalSystem
{
    protected override QueryBuilder Players(QueryBuilder players) => players.All<DroppedTag>();

    protected override bool IsDone(in Row player, out NetworkTick since)
    {
        // The default tick makes the base class skip the delay, so this system does without
        // RequireRules.
        since = default;
        return player.Get<DroppedTag>().IsDropped;
    }
}
