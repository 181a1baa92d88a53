/*
 * Shows an amount of a currency, or of points, as a reward. The base card looks up the settings of
 * its currency type and takes icon, name and gradient from them. Cards for points pass gold to the
 * base, then override name and icon, so of gold's look the gradient remains. For the flying
 * amount, the view attaches to the animation handle and ScheduleAnimation then starts it through
 * that same handle.
 */
using System.Globalization;
using Pexa.Meta.Models.Currency;
using Gradient = Pexa.Meta.Models.Profile.Gradient;

namespace Pexa.Meta.PresentationModels;

public enum ResourceCardBackgroundState
{
    Default,
    Prestige,
}

public interface IResourceCardModel : IPoolablePresentationModel, IHighlightablePresentationModel
{
    string? ImagePath { get; }

    /// <summary>Alias of the resource's name in the texts.</summary>
    string Name { get; }

    /// <summary>Null when the count is hidden.</summary>
    ILabelModel? Amount { get; }
    CardSizeType Size { get; }
    PendingCurrencyAnimationHandle CurrencyAnimationHandle { get; }
    ResourceCardBackgroundState BackgroundState { get; }
    Gradient? BackgroundGradient { get; }

    /// <summary>Schedules the animation in which the amount flies to its counter. Attach
    /// <see cref="CurrencyAnimationHandle"/> to the card's view first.</summary>
    void ScheduleAnimation();
}

/// <summary>A card that shows an amount of a currency as a reward.</summary>
public class ResourceCardModel(
    pexaDTO.Currency currency,
    IMediator mediator,
    CardSizeType cardSize,
    IPendingCurrencyAnimation pendingAnimation,
    bool hideCount
) : HighlightableCardModel, IResourceCardModel
{
    public override PoolableComponentType Type => PoolableComponentType.ResourceReward;
    public CardSizeType Size => cardSize;
    public virtual string? ImagePath => Settings?.BigIcon;
    public virtual string Name => Settings?.Alias ?? "";
    public Gradient? BackgroundGradient => Settings?.Gradient;
    /// <summary>
    /// Hiding the count removes this text alone; the amount itself is kept. The invariant culture
    /// gives the same digits on every device, such as "1500" for 1500.
    /// </summary>
    public ILabelModel? Amount =>
        hideCount ? null : LabelModel.Literal(currency.Amount.ToString(CultureInfo.InvariantCulture));
    /// <summary>
    /// Kept after the first reading, because the view and ScheduleAnimation must work on the same
    /// handle. Creating it late also means that a subclass's source type is asked for after
    /// construction.
    /// </summary>
    public PendingCurrencyAnimationHandle CurrencyAnimationHandle =>
        field ??= new(pendingAnimation, GetAnimationSourceType());

    public ResourceCardBackgroundState BackgroundState =>
        currency.Type is CurrencyConstants.TOKENS or CurrencyConstants.TOKENS_SHARD
            ? ResourceCardBackgroundState.Prestige
            : ResourceCardBackgroundState.Default;

    /// <summary>
    /// A found result is kept. If there are no settings, the query runs again at the next reading,
    /// and the card has no icon or gradient and an empty name.
    /// </summary>
    CurrencySettings? Settings =>
        field ??= mediator.Dispatch(new CurrencyQuery.GetCurrencySettingsByType(currency.Type));

    /// <summary>
    /// Does nothing unless a subclass overrides it, so callers can call it on any resource card.
    /// </summary>
    public virtual void ScheduleAnimation() { }

    protected virtual CurrencyAnimationSourceType GetAnimationSourceType() =>
        CurrencyAnimationSourceType.AfterRewardWindowClaim;

    /// <summary>Points have no background colours of their own, so their cards use those of gold.</summary>
    protected static pexaDTO.Currency AsGold(int points) => new() { Type = CurrencyConstants.GOLD, Amount = points };

    /// <summary>
    /// Finds the icon among the reward icons by key, since points have no currency settings to
    /// supply one.
    /// </summary>
    protected string? GetRewardIcon(string key) => mediator.Dispatch(new RewardsQuery.GetRewardsIcons()).GetPath(key);
}

public sealed class FandraPassPointsCardModel(
    int amount,
    IMediator mediator,
    CardSizeType cardSize,
    IPendingCurrencyAnimation pendingAnimation,
    bool hideCount
) : ResourceCardModel(AsGold(amount), mediator, cardSize, pendingAnimation, hideCount)
{
    public const string NAME = "currency_fandra_pass";

    public override string Name => NAME;
    public override string? ImagePath => GetRewardIcon("FandraPassPointsBigIcon");
}

public sealed class StylePointsCardModel(
    int amount,
    IMediator mediator,
    CardSizeType cardSize,
    IPendingCurrencyAnimation pendingAnimation,
    bool hideCount
) : ResourceCardModel(AsGold(amount), mediator, cardSize, pendingAnimation, hideCount)
{
    public const string NAME = "style_points";

    public override string Name => NAME;
    public override string? ImagePath => GetRewardIcon("StylePoints");

    public override void ScheduleAnimation() =>
        CurrencyAnimationHandle.Schedule((int)Models.Loot.RewardDataType.StylePoints, amount);

    protected override CurrencyAnimationSourceType GetAnimationSourceType() =>
        CurrencyAnimationSourceType.BeforeBattleRewardClaim;
}
