using Pexa.Meta.Models.Customization;
using Pexa.Meta.Models.Shop;
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.PresentationModels;

// Offers that sell a single item. Each kind has a large and a small card; OfferContext.IsSmall selects between them.

public interface IShopOfferResourceBasePresentationModel : IShopOfferBasePresentationModel
{
    ILabelModel? Alias { get; }
}

public abstract class ShopOfferResourceBasePresentationModel(
    ShopOfferModel offer,
    OfferContext context,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought
) : ShopOfferBasePresentationModel(offer, context, buttons, isBought), IShopOfferResourceBasePresentationModel
{
    public virtual ILabelModel? Alias => OfferModel.Title();
}

/// <summary>An offer that sells an amount of a currency. The offer's loot must contain one.</summary>
public sealed class ShopOfferResourcePresentationModel(
    ShopOfferModel offer,
    OfferContext context,
    IShopOfferButtonWithPriceFactory buttons,
    IMediator mediator,
    IPendingCurrencyAnimation pendingAnimation,
    IPoolablePresentationModel? card
) : ShopOfferResourceBasePresentationModel(offer, context, buttons, isBought: false)
{
    public const string TOKEN_STATE = "TokenShard";
    public const string DISABLED_STATE = "Disabled";

    public override PoolableComponentType Type =>
        IsSmall ? PoolableComponentType.ShopSmallOfferResource : PoolableComponentType.ShopOfferResource;
    public string? Image => OfferModel.Visual?.Image;

    /// <summary>The card that is shown if the offer has no picture.</summary>
    public IPoolablePresentationModel? Card => card;
    public CurrencyModel Amount { get; } =
        new(offer.Loot.Currencies[0].Type, offer.Loot.Currencies[0].Amount, mediator);
    public string GradientState => Amount.CurrencyType == CurrencyConstants.TOKENS ? TOKEN_STATE : DISABLED_STATE;

    /// <summary>Animates the purchased currency from the card to the wallet, after the reward window.</summary>
    public PendingCurrencyAnimationHandle CurrencyAnimationHandle { get; } =
        new(pendingAnimation, CurrencyAnimationSourceType.AfterRewardWindowClaim);
}

public abstract class ShopOfferBaseCustomizationPresentationModel(
    ShopOfferModel offer,
    OfferContext context,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought
) : ShopOfferResourceBasePresentationModel(offer, context, buttons, isBought)
{
    public abstract IPoolablePresentationModel PoolableModel { get; }

    /// <summary>The name of the offer, or the kind of the item if the offer has no name.</summary>
    public LabelModel Caption =>
        OfferModel.Title()
        ?? LabelModel.Alias($"shop_kind_{(CustomizationType)OfferModel.Loot.Customizations[0].Type}");
}

/// <summary>An offer that sells a taunt or an emoji.</summary>
public sealed class ShopOfferCustomizationPresentationModel(
    ShopOfferModel offer,
    OfferContext context,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought,
    ICustomizationCardPresentationModel card,
    int rarity
) : ShopOfferBaseCustomizationPresentationModel(offer, context, buttons, isBought)
{
    public override PoolableComponentType Type =>
        IsSmall ? PoolableComponentType.ShopSmallOfferCustomization : PoolableComponentType.ShopOfferCustomization;
    public override IPoolablePresentationModel PoolableModel => card;
    public override ILabelModel? Alias => card.Label;
    public int Rarity => rarity;
}

/// <summary>An offer that sells an avatar, a frame or a background.</summary>
public sealed class ShopOfferProfileCustomizationPresentationModel(
    ShopOfferModel offer,
    OfferContext context,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought,
    IProfileCustomizationElementModel element
) : ShopOfferBaseCustomizationPresentationModel(offer, context, buttons, isBought)
{
    public override PoolableComponentType Type =>
        IsSmall
            ? PoolableComponentType.ShopSmallOfferProfileCustomization
            : PoolableComponentType.ShopOfferProfileCustomization;
    public override IPoolablePresentationModel PoolableModel => element;
    public override ILabelModel? Alias => element.Alias;
}

/// <summary>An offer that sells the skin of a toy.</summary>
public sealed class ShopOfferPickUpPresentationModel(
    ShopOfferModel offer,
    OfferContext context,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought,
    PickupModel pickup,
    IPoolablePresentationModel card
) : ShopOfferResourceBasePresentationModel(offer, context, buttons, isBought)
{
    public override PoolableComponentType Type =>
        IsSmall ? PoolableComponentType.ShopSmallOfferPickUp : PoolableComponentType.ShopOfferPickUp;
    public override ILabelModel Alias => LabelModel.Alias(pickup.Alias);
    public LabelModel Caption => OfferModel.Title() ?? LabelModel.Alias("shop_kind_PickupSkin");
    public int Rarity => pickup.Rarity;
    public IPoolablePresentationModel Card => card;
}
