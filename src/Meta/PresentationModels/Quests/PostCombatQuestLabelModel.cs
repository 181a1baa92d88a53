/*
 * Plays the change in progress as a bar animation and marks the quest as done when the bar has
 * arrived. Two mutable fields hold the start and end of the current run. The owner may call
 * EnableAdsClaim to offer a skip; once that is confirmed, Finish moves both fields on and raises
 * _onClaimAds, which starts a second run up to the goal. Clicks and normal claims do nothing here.
 */
using Pexa.Meta.Platform.Advertising;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// A quest as shown after a match. Its progress bar moves from the progress before the match to the present one.
/// </summary>
public sealed class PostCombatQuestLabelModel(
    int questId,
    int prevProgress,
    int progress,
    bool isPremium,
    IMediator mediator,
    ILocalizationProvider localization,
    IAdvertisement? advertisement
) : BaseQuestLabelModel(questId, mediator, localization, advertisement), IQuestLabelModel
{
    public const float ANIMATION_DELAY = 1;

    readonly ReactiveEvent<Unit> _onAnimationFinished = new();
    readonly ReactiveEvent<Unit> _onClaimAds = new();
    readonly ReactiveProperty<bool> _canClaimAds = new();
    int _prevProgress = prevProgress;
    int _progress = progress;

    public IObservable<QuestLabelOrder> OrderState => Observable.Return(QuestLabelOrder.First);
    public IObservable<Unit> OnClaim => Observable.Never<Unit>();
    public IObservable<Unit> OnClaimWithAds => _onClaimAds;
    public IObservable<Unit> OnClaimFandraPassNotPaid => Observable.Never<Unit>();
    public PendingCurrencyAnimationHandle? CurrencyAnimationHandle => null;

    public IObservable<QuestLabelPremium> PremiumState =>
        Observable.Return(isPremium ? QuestLabelPremium.PremiumPaid : QuestLabelPremium.Default);

    /// <summary>
    /// Done comes only after the bar has finished, unless the goal was already reached before the
    /// match. With a goal of 5, a run from 2 to 3 stays Available, and a later skip from 3 to 5
    /// ends in Done.
    /// </summary>
    public IObservable<QuestLabelState> State =>
        _onAnimationFinished
            .Where(_ => IsFinished)
            .Select(_ => QuestLabelState.Done)
            .StartWith(_prevProgress >= Condition ? QuestLabelState.Done : QuestLabelState.Available);

    /// <summary>
    /// Shows a still bar at the old progress first, then the animated one. Switch drops a run still
    /// in progress when a skip starts the next.
    /// </summary>
    public IObservable<IProgressBarPresentationModel> Progress =>
        _onClaimAds.NowAndOnEach(RunBar).Switch().StartWith(BarAt(_prevProgress));

    /// <summary>
    /// Null until EnableAdsClaim is called, and also afterwards if the match itself completed the
    /// quest.
    /// </summary>
    public IObservable<IButtonModel?> AdsButton =>
        _canClaimAds
            .Select(canClaim =>
                canClaim && !IsFinished ? OfferSkip(onConfirmed: Finish) : Observable.Return<IButtonModel?>(null)
            )
            .Switch();

    /// <summary>
    /// The case is chosen when the property is read: never if the quest was done before the match,
    /// after the delay if the match completed it, otherwise when a skip is confirmed.
    /// </summary>
    public IObservable<Unit> OnAnimateClaim =>
        _prevProgress >= Condition ? Observable.Never<Unit>()
        : IsFinished ? Streams.After(ANIMATION_DELAY).AsSignal()
        : _onClaimAds;

    bool IsFinished => _progress >= Condition;

    public void Click() { }

    public void EnableAdsClaim() => _canClaimAds.Value = true;

    /// <summary>
    /// Create defers the work to subscription, so each run reads the fields as they are then.
    /// FinishedAnimation is observed before the bar is handed out, so its end cannot be missed.
    /// </summary>
    IObservable<IProgressBarPresentationModel> RunBar() =>
        Observable.Create<IProgressBarPresentationModel>(observer =>
        {
            var goal = Condition;
            var bar = new ProgressBarWithAnimationPresentationModel(
                Math.Min(_prevProgress, goal),
                Math.Min(_progress, goal),
                goal
            );
            return new CompositeDisposable(
                bar.FinishedAnimation.Subscribe(_ => _onAnimationFinished.Raise()),
                Streams.After(ANIMATION_DELAY).Subscribe(_ => observer.OnNext(bar))
            );
        });

    void Finish()
    {
        // The fields must change before the event is raised, because RunBar reads them in
        // response. From 3 of 5, the new run goes from 3 to 5. Clearing _canClaimAds takes the
        // button away first.
        _prevProgress = _progress;
        _progress = Condition;
        _canClaimAds.Value = false;
        _onClaimAds.Raise();
    }
}
