using Pexa.Meta.Models.Customization;
using Pexa.Meta.Models.Shop;
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.PresentationModels;

// Offers of one thing. Each kind has a small cell too, which its place asks for.

public interface IShopOfferResourceBasePresentationModel : IShopOfferBasePresentationModel
{
    ILabelModel? Alias { get; }
}

public abstract class ShopOfferResourceBasePresentationModel(
    ShopOfferModel offer,
    OfferPlace place,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought
) : ShopOfferBasePresentationModel(offer, place, buttons, isBought), IShopOfferResourceBasePresentationModel
{
    public virtual ILabelModel? Alias => OfferModel.Title();
}

/// <summary>An amount of a currency. The offer's loot must hold one.</summary>
public sealed class ShopOfferResourcePresentationModel(
    ShopOfferModel offer,
    OfferPlace place,
    IShopOfferButtonWithPriceFactory buttons,
    IMediator mediator,
    IPendingCurrencyAnimation pendingAnimation,
    IPoolablePresentationModel? card
) : ShopOfferResourceBasePresentationModel(offer, place, buttons, isBought: false)
{
    public const string TOKEN_STATE = "TokenShard";
    public const string DISABLED_STATE = "Disabled";

    public override PoolableComponentType Type =>
        IsSmall ? PoolableComponentType.ShopSmallOfferResource : PoolableComponentType.ShopOfferResource;
    public string? Image => OfferModel.Visual?.Image;

    /// <summary>Shown in place of a picture.</summary>
    public IPoolablePresentationModel? Card => card;
    public CurrencyModel Amount { get; } =
        new(offer.Loot.Currencies[0].Type, offer.Loot.Currencies[0].Amount, mediator);
    public string GradientState => Amount.CurrencyType == CurrencyConstants.TOKENS ? TOKEN_STATE : DISABLED_STATE;

    /// <summary>Lets what was bought fly from the cell into the wallet, after the reward window.</summary>
    public PendingCurrencyAnimationHandle CurrencyAnimationHandle { get; } =
        new(pendingAnimation, CurrencyAnimationSourceType.AfterRewardWindowClaim);
}

public abstract class ShopOfferBaseCustomizationPresentationModel(
    ShopOfferModel offer,
    OfferPlace place,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought
) : ShopOfferResourceBasePresentationModel(offer, place, buttons, isBought)
{
    public abstract IPoolablePresentationModel PoolableModel { get; }

    /// <summary>What sort of thing it is, or what the offer is called if it has a name of its own.</summary>
    public LabelModel Caption =>
        OfferModel.Title()
        ?? LabelModel.Alias($"shop_kind_{(CustomizationType)OfferModel.Loot.Customizations[0].Type}");
}

/// <summary>A taunt or an emoji.</summary>
public sealed class ShopOfferCustomizationPresentationModel(
    ShopOfferModel offer,
    OfferPlace place,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought,
    ICustomizationCardPresentationModel card,
    int rarity
) : ShopOfferBaseCustomizationPresentationModel(offer, place, buttons, isBought)
{
    public override PoolableComponentType Type =>
        IsSmall ? PoolableComponentType.ShopSmallOfferCustomization : PoolableComponentType.ShopOfferCustomization;
    public override IPoolablePresentationModel PoolableModel => card;
    public override ILabelModel? Alias => card.Label;
    public int Rarity => rarity;
}

/// <summary>An avatar, a frame or a background.</summary>
public sealed class ShopOfferProfileCustomizationPresentationModel(
    ShopOfferModel offer,
    OfferPlace place,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought,
    IProfileCustomizationElementModel element
) : ShopOfferBaseCustomizationPresentationModel(offer, place, buttons, isBought)
{
    public override PoolableComponentType Type =>
        IsSmall
            ? PoolableComponentType.ShopSmallOfferProfileCustomization
            : PoolableComponentType.ShopOfferProfileCustomization;
    public override IPoolablePresentationModel PoolableModel => element;
    public override ILabelModel? Alias => element.Alias;
}

/// <summary>The skin of a toy.</summary>
public sealed class ShopOfferPickUpPresentationModel(
    ShopOfferModel offer,
    OfferPlace place,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought,
    PickupModel pickup,
    IPoolablePresentationModel card
) : ShopOfferResourceBasePresentationModel(offer, place, buttons, isBought)
{
    public override PoolableComponentType Type =>
        IsSmall ? PoolableComponentType.ShopSmallOfferPickUp : PoolableComponentType.ShopOfferPickUp;
    public override ILabelModel Alias => LabelModel.Alias(pickup.Alias);
    public LabelModel Caption => OfferModel.Title() ?? LabelModel.Alias("shop_kind_PickupSkin");
    public int Rarity => pickup.Rarity;
    public IPoolablePresentationModel Card => card;
}
