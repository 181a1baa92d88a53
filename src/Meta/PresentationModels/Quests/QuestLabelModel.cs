/*
 * Turns a fixed snapshot of a quest into the streams that the lobby label shows, most of which
 * emit a single value. Only the three events are live: Click raises a claim or a request for the
 * unpaid pass, and the skip button raises the third after its video. The model changes no progress
 * itself; the owner listens to the events and acts on them.
 */
using Pexa.Meta.Platform.Advertising;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// A quest as shown in the lobby. The model is immutable; the panel creates a new one when the quest changes.
/// </summary>
public sealed class QuestLabelModel(
    int questId,
    int progress,
    bool done,
    bool canClaimWithAds,
    QuestLabelPremium premium,
    QuestLabelOrder order,
    IMediator mediator,
    ILocalizationProvider localization,
    IAdvertisement? advertisement,
    IPendingCurrencyAnimation pendingAnimation
) : BaseQuestLabelModel(questId, mediator, localization, advertisement), IQuestLabelModel
{
    readonly ReactiveEvent<Unit> _claimEvent = new();
    readonly ReactiveEvent<Unit> _claimWithAdsEvent = new();
    readonly ReactiveEvent<Unit> _fandraPassNotPaidEvent = new();

    public IObservable<QuestLabelState> State =>
        Observable.Return(done ? QuestLabelState.Done : QuestLabelState.Available);
    public IObservable<QuestLabelPremium> PremiumState => Observable.Return(premium);
    public IObservable<QuestLabelOrder> OrderState => Observable.Return(order);
    public IObservable<IProgressBarPresentationModel> Progress => Observable.Return(BarAt(progress));
    public IObservable<Unit> OnClaim => _claimEvent;
    public IObservable<Unit> OnAnimateClaim => Observable.Never<Unit>();
    public IObservable<Unit> OnClaimWithAds => _claimWithAdsEvent;
    public IObservable<Unit> OnClaimFandraPassNotPaid => _fandraPassNotPaidEvent;

    /// <summary>
    /// Created on first read and then kept, so every reader gets the same handle.
    /// </summary>
    public PendingCurrencyAnimationHandle CurrencyAnimationHandle =>
        field ??= new(pendingAnimation, CurrencyAnimationSourceType.AfterRewardWindowClaim);

    /// <summary>
    /// Offered only below the goal, so it never competes with a normal claim. The event is raised
    /// once the video is watched, before the skip is confirmed, unlike in
    /// PostCombatQuestLabelModel, which waits for the confirmation.
    /// </summary>
    public IObservable<IButtonModel?> AdsButton =>
        canClaimWithAds && IsOpen && progress < Condition
            ? OfferSkip(onWatched: () => _claimWithAdsEvent.Raise())
            : Observable.Return<IButtonModel?>(null);

    /// <summary>Whether a click claims the reward.</summary>
    public bool CanBeClaimed => IsOpen && progress >= Condition;

    bool IsOpen => !done && premium != QuestLabelPremium.PremiumUnpaid;

    public void Click()
    {
        // The unpaid check comes first, so such a quest leads to the pass whatever its progress.
        // Otherwise 5 of 5 claims, while 3 of 5 or an already claimed quest ignores the click.
        if (premium == QuestLabelPremium.PremiumUnpaid)
            _fandraPassNotPaidEvent.Raise();
        else if (CanBeClaimed)
            _claimEvent.Raise();
    }
}
