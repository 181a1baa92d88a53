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

/// <summary>The place of a label in its widget.</summary>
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

    /// <summary>Finishes the quest for an advertisement; null while that is not on offer.</summary>
    IObservable<IButtonModel?> AdsButton { get; }

    /// <summary>The player asks for the reward; the owner of the label claims it.</summary>
    IObservable<Unit> OnClaim { get; }
    IObservable<Unit> OnAnimateClaim { get; }
    IObservable<Unit> OnClaimWithAds { get; }
    IObservable<Unit> OnClaimFandraPassNotPaid { get; }
    PendingCurrencyAnimationHandle? CurrencyAnimationHandle { get; }
    void Click();
}
