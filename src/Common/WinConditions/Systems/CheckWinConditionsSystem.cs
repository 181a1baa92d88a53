/*
 * Runs the rules of the round against the players who have neither won nor dropped, while the
 * rules are enabled and the game flow is in Play. OnUpdate builds one context, adds the race data
 * and, at the end tick, a new ranking. It then loops over the players and marks those who meet the
 * rules as passed and, unless a ranked round is still running, as winners. The whole loop shares
 * the context, so the number of bots that may win counts across players. The removal systems later
 * read the ticks that are written here.
 */
using Pexa.Utils.Logging;

namespace Pexa.Common.WinConditions.Systems;

/// <summary>Checks which players have passed the round, and which have won it.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>]
[After<ScoreManagementSystem>]
[After<CollectablesScoreManagementSystem>]
[Before<GameFlowSystem>]
public sealed class CheckWinConditionsSystem : SystemBase
{
    readonly ConditionContainer _functions = WinConditionContainerFactory.Create();
    /// <summary>
    /// Kept between updates to save allocations. RaceContext.TeamOrder is a view of it, so it only
    /// holds until the next call of OrderOfFinish.
    /// </summary>
    int[] _teamOrder = [];
    CalculatedRankingTrait _ranking;
    Query _players = null!;

    protected override void OnCreate()
    {
        // OnUpdate reads these without asking whether they exist. The race storage is not among
        // them, since only races need it; TryGetRaceContext looks for it instead.
        Require<WinConditionsData>();
        Require<WorldContext>();
        Require<NetworkTime>();
        Require<GameFlowData>();
        Require<ScoreStorageComponent>();
        _players = Query().All<CharacterLink, DroppedTag>().All<PassedTag, WinnerTag>();
        _ranking = new CalculatedRankingTrait(World);
        // The ranking gets an entity of its own, which must exist before OnUpdate fetches the
        // buffer as a singleton.
        World.AddBuffer<Ranking>(World.Create());
    }

    protected override void OnUpdate()
    {
        ref readonly var data = ref World.Singleton<WinConditionsData>();
        ref readonly var flow = ref World.Singleton<GameFlowData>();
        if (!data.Enabled || flow.CurrentState != GameFlowState.Play)
            return;
        var now = World.Singleton<NetworkTime>().ServerTick;
        // The bot condition counts BotsWinThisFrame down: the first bot that asks takes it from 1
        // to 0 and wins, the next takes it to -1 and does not.
        var context = new GameModeContext
        {
            World = World,
            ScoreStorage = World.SingletonBuffer<ScoreStorageComponent>(),
            Rankings = World.SingletonBuffer<Ranking>(),
            AllRealPlayerPassed = flow.RoundCtx.AllRealPlayerPassed,
            BotsWinThisFrame = 1,
            RoundCtx = flow.RoundCtx,
        };
        var isCoop = data.WinConditions.HaveCondition(WinConditionType.Race_Coop);
        // Without a track or race storage nobody is judged in this update, even by other
        // conditions of the same rules.
        if (
            (isCoop || data.WinConditions.HaveCondition(WinConditionType.Race))
            && !TryGetRaceContext(ref context.RaceContext)
        )
            return;
        if (isCoop)
            SetRaceCoopContext(ref context.RaceContext, flow, now);

        // The rank only counts when time is up. Until then, a player can pass but not win.
        var isRanked = data.WinConditions.HaveCondition(WinConditionType.Score_Top_N_After_Time);
        var isEnd = flow.EndTime == now;
        // Must come before the loop, because the condition on the rank reads this buffer.
        if (isRanked && isEnd)
            _ranking.UpdateRankingBuffer(context.ScoreStorage, context.Rankings);

        foreach (var row in _players)
        {
            ref var winner = ref row.Get<WinnerTag>();
            if (winner.IsWinner || row.Get<DroppedTag>().IsDropped)
                continue;
            // Must follow the skip above: a bot that has already won would otherwise use up the
            // one win of this update.
            if (!data.Check(new WinConditionCharacterAspect(row), ref context, _functions))
                continue;
            // In a cooperative race, the members of a team share the tick of the team's finish,
            // even if they are marked later.
            var tick = isCoop ? FinishOfTeam(row, context.RaceContext) : World.Singleton<WorldContext>().CurrentTick;
            ref var passed = ref row.Get<PassedTag>();
            // A player in a ranked round can meet the rules in many updates before the end; the
            // first tick is kept.
            if (!passed.IsPassed)
            {
                passed.IsPassed = true;
                passed.Tick = tick;
            }
            if (isRanked && !isEnd)
                continue;
            winner.IsWinner = true;
            winner.Tick = tick;
            World.Log($"Winner: {row.Entity}");
        }
    }

    /// <summary>
    /// Fills only the storage and the number of checkpoints. If it returns false, the context is
    /// unchanged.
    /// </summary>
    bool TryGetRaceContext(ref RaceContext race)
    {
        if (
            !World.TrySingleton(out RaceCheckpointParent track)
            || World.SingletonEntity<RaceStorageComponent>() is { IsNull: true }
        )
            return false;
        race.RaceStorage = World.SingletonBuffer<RaceStorageComponent>();
        race.CheckpointCount = track.CheckpointCount;
        return true;
    }

    void SetRaceCoopContext(ref RaceContext race, in GameFlowData flow, NetworkTick now)
    {
        // With an end time of 100, this is false at tick 99 and true from tick 100 on. If either
        // tick is invalid, time is not up.
        var isTimeUp = now.IsValid && flow.EndTime.IsValid && !flow.EndTime.IsNewerThan(now);
        race.IsAvailableToTeamCheck = isTimeUp || HaveEnoughFinished(race.RaceStorage, flow.RoundCtx.TeamsToPass);
        // The order and the number of teams stay at their defaults then, which is fine because
        // RaceCoop tests the flag first.
        if (!race.IsAvailableToTeamCheck)
            return;
        race.TeamsToPass = flow.RoundCtx.TeamsToPass;
        if (_teamOrder.Length < race.RaceStorage.Length)
            _teamOrder = new int[race.RaceStorage.Length * 2];
        race.TeamOrder = OrderOfFinish(race.RaceStorage.Span, _teamOrder);
    }

    /// <summary>Whether enough teams have finished. A team with points that is still racing must not precede them in
    /// the list.</summary>
    static bool HaveEnoughFinished(DynamicBuffer<RaceStorageComponent> teams, int teamsToPass)
    {
        if (teams.Length < teamsToPass)
            return false;
        var finished = 0;
        // With 2 teams to pass and two finished, a third at score 0 does not hold up the result,
        // but a third at score 1 does.
        foreach (var team in teams)
            if (team.AllPassedTick.IsValid)
                finished++;
            else if (team.Score >= 1)
                return false;
        return finished >= teamsToPass;
    }

    /// <summary>Returns the finished teams, sorted by score and then by the earlier finish, followed by -1 for each of
    /// the others.</summary>
    public static ReadOnlySpan<int> OrderOfFinish(ReadOnlySpan<RaceStorageComponent> teams, int[] order)
    {
        // Insertion sort: teams 0, 1 and 2 with scores 3, 5, 3 and ticks 40, 50, 30 give 1, 2, 0.
        // A fourth team that is still racing makes it 1, 2, 0, -1. On a full tie, the lower index
        // stays ahead.
        var finished = 0;
        for (var team = 0; team < teams.Length; team++)
        {
            if (!teams[team].AllPassedTick.IsValid)
                continue;
            var index = finished++;
            for (; index > 0 && IsAhead(teams[team], teams[order[index - 1]]); index--)
                order[index] = order[index - 1];
            order[index] = team;
        }
        // The array is reused, so ids from an earlier call may still stand behind the finished
        // teams.
        order.AsSpan(finished, teams.Length - finished).Fill(-1);
        return order.AsSpan(0, teams.Length);

        static bool IsAhead(in RaceStorageComponent a, in RaceStorageComponent b) =>
            a.Score != b.Score ? a.Score > b.Score : b.AllPassedTick.IsNewerThan(a.AllPassedTick);
    }

    /// <summary>Returns the tick at which the last member of the player's team finished.</summary>
    NetworkTick FinishOfTeam(in Row player, in RaceContext race) =>
        ScoreExtension.TryGetTeamId(World, player.Entity, out var team)
        && team < race.RaceStorage.Length
        && race.RaceStorage[team].AllPassedTick is { IsValid: true } tick
            ? tick
            : World.Singleton<WorldContext>().CurrentTick;
}
