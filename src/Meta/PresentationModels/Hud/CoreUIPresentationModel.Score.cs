using Pexa.Client.UI.BattleUI;
using Pexa.Common.GameFlow;

namespace Pexa.Meta.PresentationModels;

// The clock, the score, and whether the player is about to qualify for the next round.
public sealed partial class CoreUIPresentationModel
{
    public IObservable<IGameTimeLabelPresentationModel> GameTime =>
        Observable.Create<IGameTimeLabelPresentationModel>(observer =>
        {
            var clock = new GameTimeLabelPresentationModel(0);
            var color = GameTimerState.Default;
            observer.OnNext(clock);
            return new CompositeDisposable(
                score.OnMultiplierUpdate.Subscribe(stage =>
                    color = stage.EnableTimerHighlight ? GameTimerState.Red : GameTimerState.Default
                ),
                flow.Models().Subscribe(model => UpdateClock(clock, model, color)),
                clock
            );
        });

    public IObservable<ICurrentGameScoreLabelPresentationModel> Score =>
        Observable.Create<ICurrentGameScoreLabelPresentationModel>(observer =>
        {
            var shown = score.GameScore;
            var label = NewScoreLabel(shown);
            observer.OnNext(label);

            void OnScore(GameScoreModel model)
            {
                if (model.PlayerId == shown.PlayerId && model.WinCondition == shown.WinCondition)
                {
                    label.UpdateValues(
                        ScoreOf(model),
                        TargetOf(model),
                        isAlly: model.ScoreContributorId != model.PlayerId
                    );
                    return;
                }

                // Another player is watched, or another kind of round has begun.
                var animation = label.AnimationState.Value;
                shown = model;
                label = NewScoreLabel(model);
                label.UpdateAnimation(animation.IsOn, animation.Alias);
                observer.OnNext(label);
            }

            return new CompositeDisposable(
                score.Scores().Subscribe(OnScore),
                score.OnMultiplierUpdate.Subscribe(stage =>
                    label.UpdateAnimation(stage.EnableCounterNotification, stage.CounterStateAlias)
                )
            );
        });

    public IObservable<IHurryUpLabelPresentationModel?> HurryUpLabel =>
        Observable.Defer(() =>
        {
            var notice = new HurryUpLabelPresentationModel();
            return score.OnMultiplierUpdate.Select(stage =>
            {
                if (!stage.EnablePopupNotification)
                    return null;
                notice.UpdateText(stage.NotificationText);
                return notice;
            });
        });

    public IObservable<GamePlayUiState> GamePlayState =>
        score.WinCondition.Select(conditions =>
            conditions.HasAny(UIWinCondition.Timer) ? GamePlayUiState.WinByTimer : GamePlayUiState.Default
        );

    /// <summary>The player's progress towards qualifying, or their rank in rounds that end by the clock. Null for a
    /// player who is out, since they have no rank.</summary>
    public IObservable<IQualifiedPlayerPresentationModel?> QualifiedPlayer =>
        GamePlayState.CombineLatest(
            flow.Models().Select(model => model.ResultModel.IsPlayerDropped).StartWith(false).DistinctUntilChanged(),
            IQualifiedPlayerPresentationModel? (state, isOut) =>
                state != GamePlayUiState.WinByTimer ? new QualifiedPlayerScorePresentationModel(score)
                : isOut ? null
                : new QualifiedPlayerPlacePresentationModel(leaderboard)
        );

    static void UpdateClock(GameTimeLabelPresentationModel clock, in GameFlowViewModel model, GameTimerState color)
    {
        if (model.IsInfiniteEndTime() || model.State < GameFlowState.Play)
            clock.UpdateState(GameTimerState.Hidden);
        else if (model.TryGetTotalSeconds(out var seconds))
        {
            clock.UpdateTime(seconds);

            // A round without an end has one once it is over.
            if (model.State == GameFlowState.Play)
                clock.UpdateState(color);
        }
    }

    static CurrentGameScoreLabelPresentationModel NewScoreLabel(in GameScoreModel model) =>
        model.WinCondition.HasAny(UIWinCondition.CoopRace)
            ? new ShortGameScoreLabelPresentationModel(ScoreOf(model), GameScoreVfxState.Default)
            : new CurrentGameScoreLabelPresentationModel(ScoreOf(model), TargetOf(model), GameScoreVfxState.Default);

    static int TargetOf(in GameScoreModel model) => model.TargetGameScore.GetCurrentConditionScore();

    static int ScoreOf(in GameScoreModel model)
    {
        var own = model.CurrentPlayerScore.GetCurrentConditionScore();
        var target = TargetOf(model);
        if (target == 0)
            return own;
        return model.GameFlowState is GameFlowState.Play or GameFlowState.RoundIsOver ? Math.Min(own, target) : 0;
    }
}
