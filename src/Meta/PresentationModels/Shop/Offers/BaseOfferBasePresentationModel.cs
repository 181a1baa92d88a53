using Pexa.Meta.Models.Shop;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

public enum ShopOfferFrameState
{
    Common,
    Free,
    Special,
    Purchased,
}

/// <summary>Any element of a section of the shop, whether it sells something or not.</summary>
public interface IShopElementBasePresentationModel : IPoolablePresentationModel, IHighlightablePresentationModel
{
    ShopType ShopType { get; }
}

/// <summary>
/// A card that sells an offer. Such cards have two base classes, so the properties that both need are defined here.
/// </summary>
public interface IShopOfferBasePresentationModel : IShopElementBasePresentationModel
{
    ShownOffer Offer { get; }
    IButtonModel BuyButton { get; }
    IObservable<bool> IsBought { get; }
    IObservable<ShopOfferFrameState> FrameState { get; }

    int ID => Offer.Model.Id;
    int SortingOrder => Offer.Model.SortingOrder;
    ShopOfferVisual? Visual => Offer.Model.Visual;
    ILabelModel? DiscountLabel => Offer.Model.DiscountLabel();
    TimerLabelModel? TimerLabel => Offer.Context.Timer;
    ShopType IShopElementBasePresentationModel.ShopType => Offer.Context.Shop;

    /// <summary>Whether the pointer highlights the card.</summary>
    bool HighlightEnabled
    {
        get => Offer.HighlightEnabled;
        set => Offer.HighlightEnabled = value;
    }

    /// <summary>Fires when the buy button is clicked, as long as the offer is not bought.</summary>
    IObservable<Unit> OnClick => BuyButton.OnClick.Where(_ => !Offer.Bought.Value);
    void SetBought();
}

/// <summary>The offer that a card sells, together with its context and whether it is bought.</summary>
public sealed class ShownOffer(ShopOfferModel model, OfferContext context, bool isBought)
{
    public ShopOfferModel Model => model;
    public OfferContext Context => context;
    public bool HighlightEnabled { get; set; } = context.HighlightEnabled;
    public ReactiveProperty<bool> Bought { get; } = new(isBought);
}

/// <summary>Describes where an offer is shown, and what happens when it is bought.</summary>
/// <param name="Disposable">Collects the card's subscriptions. The buy button works until they are disposed.</param>
/// <param name="Purchases">Collects the purchases that are under way in the store, if they outlive the card.</param>
public sealed record OfferContext(
    ShopType Shop,
    ICollection<IDisposable> Disposable,
    TimerLabelModel? Timer = null,
    bool IsSmall = false,
    Action<ShopOfferModel>? OnComplete = null,
    bool HighlightEnabled = true,
    ICollection<IDisposable>? Purchases = null
)
{
    /// <summary>
    /// Creates the countdown of a promotion. Null if the offer has no end, or isn't configured to show one.
    /// </summary>
    public static TimerLabelModel? TimerOf(ShopOfferModel offer, long finishTime) =>
        offer.Visual?.Timer == true && finishTime > 0 ? new(DateTime.UnixEpoch.AddMilliseconds(finishTime)) : null;
}

public abstract class BaseOfferBasePresentationModel(ShopOfferModel offer, OfferContext context, bool isBought)
    : HighlightableCardModel,
        IShopOfferBasePresentationModel
{
    public ShownOffer Offer { get; } = new(offer, context, isBought);
    public ShopOfferModel OfferModel => Offer.Model;
    public virtual IObservable<bool> IsBought => Bought;
    public abstract IButtonModel BuyButton { get; }
    public abstract IObservable<ShopOfferFrameState> FrameState { get; }

    protected bool IsSmall => Offer.Context.IsSmall;
    protected ReactiveProperty<bool> Bought => Offer.Bought;

    public virtual void SetBought()
    {
        Bought.Value = true;
        BuyButton.SwitchState(nameof(PriceVisualState.Purchased));
    }
}

/// <summary>A card with a price button.</summary>
public abstract class ShopOfferBasePresentationModel(
    ShopOfferModel offer,
    OfferContext context,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought
) : BaseOfferBasePresentationModel(offer, context, isBought)
{
    public override IButtonWithPriceState BuyButton =>
        field ??= buttons.CreateOfferButton(OfferModel, UiKeyCommand.Empty, Bought.Value);
    public override IObservable<ShopOfferFrameState> FrameState => IsBought.Select(OfferAppearance.FrameOf);

    public override void SetBought()
    {
        base.SetBought();
        BuyButton.ShowPurchased();
    }
}

static class OfferAppearance
{
    public static ShopOfferFrameState FrameOf(bool isBought) =>
        isBought ? ShopOfferFrameState.Purchased : ShopOfferFrameState.Common;

    public static LabelModel? DiscountLabel(this ShopOfferModel offer) =>
        offer is { Visual.Sale: true, Discount: { } discount } ? LabelModel.Literal(discount) : null;

    public static LabelModel? Title(this ShopOfferModel offer) =>
        offer.Alias == null ? null : LabelModel.Alias(offer.Alias);

    public static void ShowPurchased(this IButtonWithPriceState button)
    {
        button.SetActiveState(false);
        button.SetVisualState(PriceVisualState.Purchased);
    }
}
