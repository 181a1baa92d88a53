/*
 * Checks which state the HUD takes as a match goes on, and what the session history keeps of that
 * match. The state tests feed snapshots with an explicit time to one HudStateMachine through At,
 * which returns the state that results. The machine remembers earlier calls, so their order and
 * times matter. The history test leaves the machine out: it sends three rounds through a
 * GameFlowEventReceiver, which the bridge connects to SessionInfoProvider.
 */
using Pexa.Client.UI.BattleUI;
using Pexa.Common.GameFlow;
using Pexa.Common.InterRoundScene;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.PresentationModels.Core.SessionInfo;
using static Pexa.Meta.PresentationModels.GameFlowUiState;

namespace Pexa.Meta.Tests;

public sealed class HudStateTests : IDisposable
{
    /// <summary>
    /// With 2 and 3 seconds, a result that begins at 10 is shown in short until 12 and in full
    /// until 15; the times in the tests follow from this.
    /// </summary>
    readonly HudStateMachine _hud = new(new() { ShowShortRoundResultLabelTime = 2, ShowResultTime = 3 });

    public void Dispose() => _hud.Dispose();

    [Fact]
    public void A_result_stays_until_it_is_read_and_the_stage_is_set()
    {
        Assert.Equal(ShortRoundResult, At(10, GameFlowState.RoundIsOver));
        Assert.Equal(ShowRoundResult, At(12, GameFlowState.RoundIsOver));
        // Time and stage are both needed: at 14.9 the stage is set but the time is not up, at 15
        // it is the other way round, and the state changes when both hold.
        Assert.Equal(ShowRoundResult, At(14.9, GameFlowState.RoundIsOver, isStageSet: true));
        Assert.Equal(ShowRoundResult, At(15, GameFlowState.RoundIsOver));
        Assert.Equal(ShowQualificationScene, At(15, GameFlowState.RoundIsOver, isStageSet: true));
        Assert.Equal(ShowQualificationScene, At(20, GameFlowState.GameIsOver));
    }

    [Fact]
    public void A_match_without_a_winner_ends_all_the_same()
    {
        Assert.Equal(ShortRoundResult, At(10, GameFlowState.RoundIsOver, isLost: true));
        Assert.Equal(ShowRoundResult, At(12, GameFlowState.RoundIsOver, isLost: true));
        // The stage is not set here, yet the state moves on at 15. Without a winner the time alone
        // is enough.
        Assert.Equal(ShowQualificationScene, At(15, GameFlowState.RoundIsOver, isLost: true));
    }

    [Fact]
    public void Who_passes_is_told_so_once_a_round_and_then_watches()
    {
        // The second pass, 100 seconds later, begins with Startup and expects the same states, so
        // the machine has to forget that it has already told the player.
        for (var start = 0; start <= 100; start += 100)
        {
            Assert.Equal(Prepare, At(start, GameFlowState.Startup));
            Assert.Equal(ShortRoundResult, At(start + 10, GameFlowState.Play, isPassed: true));
            Assert.Equal(Spectator, At(start + 12, GameFlowState.Play, isPassed: true));
            Assert.Equal(ShortRoundResult, At(start + 20, GameFlowState.RoundIsOver, isPassed: true));
        }
    }

    [Fact]
    public void Who_is_out_watches_but_sees_each_result()
    {
        // No Startup is sent between the passes: Ready at 100 is enough to lead from the result at
        // 50 back to watching.
        for (var start = 0; start <= 100; start += 100)
        {
            Assert.Equal(Spectator, At(start, GameFlowState.Ready, isDropped: true));
            Assert.Equal(ShortRoundResult, At(start + 50, GameFlowState.RoundIsOver, isDropped: true));
        }
    }

    /// <param name="lastPassed">The last of the three rounds in which the player qualifies.</param>
    [Theory]
    [InlineData(1, false, false)]
    [InlineData(2, true, false)]
    [InlineData(3, true, true)]
    public void The_session_remembers_how_far_the_player_came(int lastPassed, bool reachedFinal, bool won)
    {
        var flow = new GameFlowEventReceiver();
        var history = new SessionInfoProvider();
        new GameFlowToSessionInfoBridge(flow, history).Initialize();
        for (byte round = 1; round <= 3; round++)
        {
            // A round sends two updates, and the one for RoundIsOver carries the result. With
            // lastPassed 2 the player passes rounds 1 and 2 and fails round 3, which means the
            // final was reached but not won.
            var model = default(GameFlowViewModel) with { Round = round, State = GameFlowState.Play };
            flow.UpdateView(model);
            flow.UpdateView(
                model with
                {
                    State = GameFlowState.RoundIsOver,
                    ResultModel = new(round <= lastPassed, false, round == 3),
                }
            );
        }

        // The history is read after a scene load has been reported, and holds a single entry for
        // the three rounds.
        history.OnSceneLoading(new());

        Assert.Equal([new MatchResult(3, reachedFinal, won)], history.SessionMatchesHistory);
    }

    /// <summary>
    /// Builds one snapshot, applies it and returns the state that follows. isLost sets two things
    /// at once, LastRound in the result and the missing winner, while the player counts as alive
    /// throughout.
    /// </summary>
    GameFlowUiState At(
        double now,
        GameFlowState state,
        bool isPassed = false,
        bool isDropped = false,
        bool isStageSet = false,
        bool isLost = false
    )
    {
        var stage = new InterRoundSceneState { CurrentPhase = isStageSet ? InterRoundSceneState.Phase.Play : default };
        var flow = default(GameFlowViewModel) with
        {
            State = state,
            ResultModel = new(isPassed, isDropped, LastRound: isLost),
            InterRoundSceneState = stage,
        };
        _hud.Update(flow, isAlive: true, hasWinner: !isLost, now);
        return _hud.State.Value;
    }
}
