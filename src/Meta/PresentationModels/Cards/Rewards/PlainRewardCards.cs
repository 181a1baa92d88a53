namespace Pexa.Meta.PresentationModels;

/// <summary>A card that shows an avatar, frame or background as a reward, with its name.</summary>
public sealed class CustomizationRewardModel(IPoolablePresentationModel model, LabelModel? label, CardSizeType size)
    : HighlightableCardModel
{
    public override PoolableComponentType Type => PoolableComponentType.ProfileCustomizationRewardCard;
    public IPoolablePresentationModel Model => model;
    public LabelModel? Label => label;
    public CardSizeType Size => size;
}

public enum HiddenCardType
{
    HiddenHero,
    HiddenShard,
}

public interface IHiddenCardPresentationModel : ICardPresentationModel, IHighlightablePresentationModel
{
    HiddenCardType CardType { get; }
    ILabelModel? CountLabel { get; }
}

/// <summary>The back of a card that does not tell yet which hero it is for.</summary>
public sealed class HiddenCardPresentationModel(
    HiddenCardType cardType,
    CardSizeType size,
    ILabelModel? countLabel = null
) : HighlightableCardModel, IHiddenCardPresentationModel
{
    public override PoolableComponentType Type => PoolableComponentType.HiddenCard;
    public HiddenCardType CardType { get; set; } = cardType;
    public CardSizeType SizeType => size;
    public ILabelModel? CountLabel => countLabel;
}

public enum AdsCardState
{
    Default,
    Prestige,
}

public interface IAdsCardModel : IPoolablePresentationModel
{
    AdsCardState State { get; }
}

/// <summary>A card for the extra reward that the player gets for watching an advertisement.</summary>
public sealed class AdsCardModel(AdsCardState state) : IAdsCardModel
{
    public PoolableComponentType Type => PoolableComponentType.AdsRewardCard;
    public AdsCardState State => state;
}
