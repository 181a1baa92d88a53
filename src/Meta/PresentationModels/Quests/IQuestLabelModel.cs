namespace Pexa.Meta.PresentationModels;

public enum QuestLabelState
{
    Available,
    Done,
}

public enum QuestLabelPremium
{
    Default,
    PremiumUnpaid,
    PremiumPaid,
}

/// <summary>The position of a quest in the lobby's panel.</summary>
public enum QuestLabelOrder
{
    First,
    Second,
    Third,
    Fourth,
}

/// <summary>One daily quest in a list.</summary>
public interface IQuestLabelModel : IPoolablePresentationModel
{
    int QuestId { get; }
    LabelModel? Description { get; }
    LabelModel? RubyReward { get; }
    LabelModel? CoinReward { get; }
    LabelModel? FandraPassPointsReward { get; }
    int FandraPassPointsCount { get; }
    IObservable<QuestLabelState> State { get; }
    IObservable<QuestLabelPremium> PremiumState { get; }
    IObservable<QuestLabelOrder> OrderState { get; }
    IObservable<IProgressBarPresentationModel> Progress { get; }

    /// <summary>
    /// The button that completes the quest by watching an advertisement; null while that is not offered.
    /// </summary>
    IObservable<IButtonModel?> AdsButton { get; }

    /// <summary>Fires when the player clicks to claim the reward. The owner of the label does the claiming.</summary>
    IObservable<Unit> OnClaim { get; }
    IObservable<Unit> OnAnimateClaim { get; }
    IObservable<Unit> OnClaimWithAds { get; }
    IObservable<Unit> OnClaimFandraPassNotPaid { get; }
    PendingCurrencyAnimationHandle? CurrencyAnimationHandle { get; }
    void Click();
}
