using Pexa.Common.Requests;
using Pexa.Common.Score;
using Pexa.Common.Team;
using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Reports the score of the player whom the camera follows, the score to reach, and the current score
/// multiplier.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class ScoreUiUpdateSystem : HudFeed<GameScoreUIEventReceiver>
{
    readonly HashSet<ushort> _winningTeams = new(16);
    int _frameCounter;

    protected override void OnConnected()
    {
        Require<ScoreStorageComponent>();
        Require<GameFlowData>();
        Require<WinConditionsData>();
        Require<ScorePlaytimeMultipliers>();
        Require<WorldContext>();
    }

    protected override void OnUpdate()
    {
        if (!UiSystemHelper.ShouldUpdate(ref _frameCounter, UiSystemHelper.SCORE_UPDATE_FREQUENCY))
            return;
        var flow = World.Singleton<GameFlowData>();
        var standings = new RoundStandings(World);
        var player = FindFollowedPlayer(out var playerId);
        var score = standings.Of(player);
        var contributorId = World.TryGet(score.ScoreContributor, out Identity contributor) ? contributor.ID : playerId;
        Receiver.UpdateGameScore(
            new GameScoreModel(
                flow.CurrentState,
                score,
                playerId,
                FindWatchedName(),
                standings.Target,
                CountWinningTeams(),
                flow.RoundCtx.TeamsToPass,
                contributorId,
                standings.Conditions
            )
        );
        UpdateMultiplier(flow, standings.Conditions);
    }

    Entity FindFollowedPlayer(out uint id)
    {
        id = 0;
        World.TrySingleton(out Spectator.Spectator spectator);
        if (World.TryGet(spectator.Target, out PlayerLink link) && World.TryGet(spectator.Target, out Identity watched))
        {
            id = watched.ID;
            if (World.Exists(link.PlayerEntity))
                return link.PlayerEntity;
        }
        var local = World.Query<PlayerTag, Identity, OwnedLocally>().First;
        if (World.TryGet(local, out Identity own))
            id = own.ID;
        return local;
    }

    /// <summary>Returns an empty name while nobody is watched, such as before the heroes of a round are there.</summary>
    FixedString64 FindWatchedName()
    {
        World.TrySingleton(out Spectator.Spectator spectator);
        World.TryGet(spectator.Target, out PlayerLink link);
        return World.TryGet(link.PlayerEntity, out Name name) ? name.Value : default;
    }

    int CountWinningTeams()
    {
        _winningTeams.Clear();
        foreach (var row in World.Query<WinnerTag, DroppedTag, TeamLink>())
        {
            var hasWon = row.Get<WinnerTag>().IsWinner && !row.Get<DroppedTag>().IsDropped;
            if (hasWon && World.TryGet(row.Get<TeamLink>().Team, out Identity team))
                _winningTeams.Add(team.ID);
        }
        return _winningTeams.Count;
    }

    void UpdateMultiplier(in GameFlowData flow, UIWinCondition conditions)
    {
        var context = World.Singleton<WorldContext>();
        var hasClock = flow.StateChangeTick.IsValid && flow.EndTime.IsValid && context.CurrentTick.IsValid;
        var isOutsideRound = flow.CurrentState is GameFlowState.Startup or >= GameFlowState.RoundIsOver;
        if (conditions == UIWinCondition.Race || !hasClock || isOutsideRound)
        {
            Receiver.UpdateMultiplier(default);
            return;
        }
        var remaining = flow.EndTime.TicksSince(context.CurrentTick) * (1f / context.SimulationTickRate);
        foreach (var stage in World.Singleton<ScorePlaytimeMultipliers>().Data.Multipliers)
        {
            if (stage.Playtime <= remaining)
                continue;
            Receiver.UpdateMultiplier(stage);
            return;
        }
    }
}
