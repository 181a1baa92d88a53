/*
 * Supplies the round's closing caption and the result window with its countdown and teams. Timer
 * and ProgressBar both follow the match's flow models and get their time from SecondsLeft, so they
 * agree on when the match continues. That method may have to start a clock of its own, whose
 * deadline both share. Titles and teams are read from the receivers on each access, and the view
 * reports the end of its animation through ContinueAnimationFinished.
 */
using Engine.Entities;
using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

/// <summary>The caption that tells the player how the round has ended for them.</summary>
public interface IRoundResultLabelPresentationModel
{
    string Alias { get; }
    string State { get; }

    /// <summary>Whether the player goes on or has won, so that the end of the round is good news.</summary>
    bool HasPlayerPassed { get; }
}

/// <summary>
/// The two flags are independent: the first picks caption and state, the second only says whether
/// the news is good. With false and true, the caption is the one for "round over" while
/// HasPlayerPassed is still true.
/// </summary>
public sealed class RoundResultLabelPresentationModel(bool isPlayerPassedState, bool hasPlayerPassed)
    : IRoundResultLabelPresentationModel
{
    const string ROUND_RESULT_LABEL_PASSED = "round_passed_title";
    const string ROUND_RESULT_LABEL_ROUND_OVER = "round_over_title";
    const string ROUND_PASSED_STATE = "Passed";
    const string ROUND_OVER_STATE = "RoundOver";

    public string Alias => isPlayerPassedState ? ROUND_RESULT_LABEL_PASSED : ROUND_RESULT_LABEL_ROUND_OVER;
    public string State => isPlayerPassedState ? ROUND_PASSED_STATE : ROUND_OVER_STATE;
    public bool HasPlayerPassed => hasPlayerPassed;
}

/// <summary>Shows who has qualified, and the time until the match continues.</summary>
public interface IRoundResultPresentationModel
{
    IObservable<FixedString32> Timer { get; }

    /// <summary>Emits the bar with the next frame of the match.</summary>
    IObservable<IProgressBarPresentationModel> ProgressBar { get; }
    bool IsLastRound { get; }
    ILabelModel TitleLabel { get; }
    ILabelModel NextStageLabel { get; }

    /// <summary>The teams that took part in the round. Those that have qualified come first.</summary>
    CommonCollectionModel Teams { get; }
    IObservable<Unit> OnContinueAnimationFinished { get; }
    void ContinueAnimationFinished();
}

public sealed class RoundResultPresentationModel(
    IRoundResultUIEventReceiver result,
    IGameFlowEventReceiver flow,
    GamePlayUIStatesConfig config
) : IRoundResultPresentationModel
{
    const string FINISH_ROUND_TITLE = "round_result_window_title";
    const string FINISH_GAME_TITLE = "finish_result_window_title";
    const string END_ROUND = "end_round";
    const string TO_NEXT_STAGE = "to_next_stage";

    readonly ReactiveEvent<Unit> _onContinueAnimationFinished = new();
    /// <summary>
    /// The time at which the results end, in the host's elapsed seconds. It stays null while the
    /// match itself tells the time, and once set it is kept for the life of this object.
    /// </summary>
    double? _showResultTime;

    public bool IsLastRound => flow.GameFlowModel.ResultModel.LastRound;
    public ILabelModel TitleLabel => LabelModel.Alias(IsLastRound ? FINISH_GAME_TITLE : FINISH_ROUND_TITLE);
    public ILabelModel NextStageLabel => LabelModel.Alias(IsLastRound ? END_ROUND : TO_NEXT_STAGE);
    public IObservable<Unit> OnContinueAnimationFinished => _onContinueAnimationFinished;

    /// <summary>
    /// Drops the fraction, so 4.9 seconds shows "4" and the last second shows "0". Comparing whole
    /// seconds before formatting means a new text is made only when the number changes.
    /// </summary>
    public IObservable<FixedString32> Timer =>
        flow.Models()
            .AsSignal()
            .NowAndOnEach(() => (int)SecondsLeft(flow.GameFlowModel))
            .DistinctUntilChanged()
            .Select(seconds => new FixedString32($"{seconds}"));

    public IObservable<IProgressBarPresentationModel> ProgressBar =>
        Observable.Create<IProgressBarPresentationModel>(observer =>
        {
            // Belongs to one subscription. The first model creates the bar with the seconds left
            // as its maximum; later models only move it.
            ProgressBarPresentationModel? bar = null;
            return flow.Models()
                .Subscribe(model =>
                {
                    var seconds = SecondsLeft(model);
                    if (bar != null)
                    {
                        // The bar shows the time passed: with a maximum of 8, 5.5 seconds left
                        // gives 2.5. If the match reports more time than at first, say 9, the
                        // result of -1 is held at 0.
                        bar.SetProgress(Math.Clamp(bar.MaxValue - seconds, 0, bar.MaxValue));
                        return;
                    }
                    bar = new ProgressBarPresentationModel(0, seconds, 0, "Default");
                    observer.OnNext(bar);
                });
        });

    public CommonCollectionModel Teams
    {
        get
        {
            var state = result.IsCoop ? RoundResultPlayerState.Coop : RoundResultPlayerState.Solo;
            return new CommonCollectionModel(
                result
                    .RoundResultTeams.OrderByDescending(team => team.HasWinner)
                    .Select(team => new RoundResultTeamInfoPresentationModel(
                        new CommonCollectionModel(
                            team.Players.Select(player => new RoundResultPlayerInfoPresentationModel(player, state))
                        ),
                        team.TeamInfo,
                        result.IsCoop
                    ))
            );
        }
    }

    public void ContinueAnimationFinished() => _onContinueAnimationFinished.Raise();

    /// <summary>Seconds until the match continues. If the match doesn't tell the time,
    /// they are counted from the first call.</summary>
    float SecondsLeft(in GameFlowViewModel model)
    {
        if (model.TryGetSecondsToEndShowResults(out var seconds))
            return seconds;
        var now = GameHost.Current!.Time.Elapsed;
        // Only the first call sets the deadline, whichever stream makes it. With 5 seconds
        // configured and a first call at 100, the deadline is 105, so a call at 103 returns 2.
        // Setting it on each call would keep the countdown from ever moving.
        _showResultTime ??= now + config.ShowFullResultTime;
        // Held at 0 once the deadline has passed, as models can still arrive after it.
        return (float)Math.Max(0, _showResultTime.Value - now);
    }
}
