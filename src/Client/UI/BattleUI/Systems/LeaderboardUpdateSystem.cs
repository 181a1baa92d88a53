using System.Runtime.InteropServices;
using Pexa.Common.Requests;
using Pexa.Common.Score;
using Pexa.Common.Team;
using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Reports the scores of all players during a round, and presses of the leaderboard's key.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class LeaderboardUpdateSystem : HudFeed<LeaderboardEventReceiver>
{
    readonly List<LeaderboardRecordModel> _records = new(16);
    Query _players = null!;
    int _frameCounter;

    protected override void OnConnected()
    {
        _players = Query().All<WinnerTag, DroppedTag, Name, TeamLink>();
        Require<ScoreStorageComponent>();
        Require<WinConditionsData>();
        Require<PexaInputControlsHolder>();
        Require<GameFlowData>();
    }

    protected override void OnUpdate()
    {
        if (World.Singleton<PexaInputControlsHolder>().InputControls.UI.Leaderboard.WasPressed)
            Receiver.ChangeShowState();
        if (!UiSystemHelper.ShouldUpdate(ref _frameCounter, UiSystemHelper.LEADERBOARD_UPDATE_FREQUENCY))
            return;
        var flow = World.Singleton<GameFlowData>();

        // Updates start with the countdown, so that the leaderboard never opens with the last round's scores.
        if (flow.CurrentState is not (GameFlowState.Ready or GameFlowState.Play))
            return;

        var standings = new RoundStandings(World);
        var isCoop = World.HasSingleton<IsCoop>();
        _records.Clear();
        foreach (var row in _players)
            AddRecord(row, standings, isCoop);
        var target = standings.CountsPoints ? standings.Target : standings.Target with { WinScore = 0 };
        Receiver.UpdateLeaderboard(CollectionsMarshal.AsSpan(_records), target, flow.RoundCtx.TeamsToPass);
    }

    void AddRecord(in Row player, in RoundStandings standings, bool isCoop)
    {
        var team = player.Get<TeamLink>().Team;
        if (!World.TryGet(isCoop ? team : player.Entity, out Name name) || !World.TryGet(team, out Identity identity))
            return;
        var winner = player.Get<WinnerTag>();
        var score = standings.Of(player.Entity) with { ScoreContributor = Entity.Null };
        if (winner.IsWinner)
            score = score with { PassedTime = winner.Tick };
        _records.Add(
            new LeaderboardRecordModel(
                identity.ID,
                new LeaderboardRecordName(name.Value, isCoop, isCoop ? ColorOf(team) : Color.White),
                winner.IsWinner,
                standings.IsFinished(player.Entity, winner.IsWinner),
                player.Get<DroppedTag>().IsDropped,
                player.IsEnabled<OwnedLocally>(),
                score,
                standings.Conditions
            )
        );
    }

    Color ColorOf(Entity team)
    {
        if (!World.TryGet(team, out TeamInfo info) || !World.TrySingleton(out TeamVisualPresets looks))
            return Color.White;
        var presets = looks.Blob.Presets;
        return info.TeamVisualPreset < presets.Length ? presets[info.TeamVisualPreset].TeamColor : Color.White;
    }
}
