using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

public enum RewardPreset
{
    Default,

    /// <summary>On the roadmap or the season pass, where a hidden reward shows the back of its card.</summary>
    Roadmap,
}

/// <summary>One reward in a list: its card, and the amount or name below it.</summary>
public interface IRewardPresentationModel : IPoolablePresentationModel
{
    RewardData RewardData { get; }

    /// <summary>The model of the card. It is created once.</summary>
    IPoolablePresentationModel RewardModel { get; }
    LabelModel? LabelModel { get; }
    string? CurrencyIconPath { get; }
    string? IconPath { get; }
    IObservable<Unit> OnClick { get; }
    void Click();
    void OverrideRewardModel(IPoolablePresentationModel rewardModel);
}

/// <param name="hideCount">Whether to leave out the amount below the card.</param>
/// <param name="hideCountInner">Whether to leave out the amount on the card.</param>
public sealed class RewardPresentationModel(
    RewardData rewardData,
    IRewardCardModelFactory factory,
    IMediator mediator,
    RewardPreset rewardPreset = RewardPreset.Default,
    CardSizeType cardSizeType = CardSizeType.Default,
    bool hideCount = false,
    bool hideCountInner = false
) : IRewardPresentationModel
{
    readonly ReactiveEvent<Unit> _onClick = new();
    IPoolablePresentationModel? _rewardModel;

    public PoolableComponentType Type => PoolableComponentType.RewardHolder;
    public RewardData RewardData => rewardData;
    public IPoolablePresentationModel RewardModel => _rewardModel ??= CreateCard();
    public IObservable<Unit> OnClick => _onClick;
    public string? IconPath => field ??= mediator.Dispatch(new RewardsQuery.GetRewardsIcons()).GetPath(rewardData.Type);

    public string? CurrencyIconPath =>
        field ??= rewardData.Currency is { } currency
            ? mediator.Dispatch(new CurrencyQuery.GetCurrencySettingsByType(currency.Type))?.Icon
            : null;

    public LabelModel? LabelModel
    {
        get
        {
            if (hideCount)
                return null;
            if (rewardData.Type == RewardDataType.Customization)
                return LabelModel.Default;
            return rewardData.Amount() is > 0 and var amount ? new LabelModel(amount) : null;
        }
    }

    public void Click() => _onClick.Raise();

    public void OverrideRewardModel(IPoolablePresentationModel rewardModel) => _rewardModel = rewardModel;

    IPoolablePresentationModel CreateCard() =>
        rewardPreset switch
        {
            RewardPreset.Default => factory.CreateReward(rewardData, cardSizeType, hideCountInner, showHidden: false),
            RewardPreset.Roadmap => factory.CreateRoadmapReward(rewardData, hideCountInner, CardSizeType.Default),
            _ => throw new ArgumentOutOfRangeException(nameof(rewardPreset), rewardPreset, null),
        };
}

/// <summary>A card among the rewards that shows what the player would get for watching an advertisement.</summary>
public sealed class AdRewardPresentationModel(
    RewardData rewardData,
    IRewardCardModelFactory factory,
    AdsCardState state
) : IRewardPresentationModel
{
    public const string MULTIPLIER_ALIAS = "reward_ad_card_multiplier_title";
    public const string PRESTIGE_ALIAS = "reward_ad_card_prestige_title";

    readonly ReactiveEvent<Unit> _onClick = new();

    public PoolableComponentType Type => PoolableComponentType.RewardHolder;
    public RewardData RewardData => rewardData;
    public IPoolablePresentationModel RewardModel => field ??= factory.CreateRewardWindowAdsCard(state);
    public LabelModel LabelModel =>
        LabelModel.Alias(state == AdsCardState.Prestige ? PRESTIGE_ALIAS : MULTIPLIER_ALIAS);
    public string CurrencyIconPath => "";
    public string IconPath => "";
    public IObservable<Unit> OnClick => _onClick;

    public void Click() => _onClick.Raise();

    public void OverrideRewardModel(IPoolablePresentationModel rewardModel) { }
}
