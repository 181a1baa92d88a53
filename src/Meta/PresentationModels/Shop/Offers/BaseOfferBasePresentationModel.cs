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

/// <summary>Whatever stands in a section of the shop.</summary>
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
    TimerLabelModel? TimerLabel => Offer.Place.Timer;
    ShopType IShopElementBasePresentationModel.ShopType => Offer.Place.Shop;

    /// <summary>Whether the pointer highlights the card.</summary>
    bool HighlightEnabled
    {
        get => Offer.HighlightEnabled;
        set => Offer.HighlightEnabled = value;
    }

    /// <summary>The clicks of the buy button, as long as the offer is not bought.</summary>
    IObservable<Unit> OnClick => BuyButton.OnClick.Where(_ => !Offer.Bought.Value);
    void SetBought();
}

/// <summary>What a card needs to know of the offer that it sells.</summary>
public sealed class ShownOffer(ShopOfferModel model, OfferPlace place, bool isBought)
{
    public ShopOfferModel Model => model;
    public OfferPlace Place => place;
    public bool HighlightEnabled { get; set; } = place.HighlightEnabled;
    public ReactiveProperty<bool> Bought { get; } = new(isBought);
}

/// <summary>Where an offer is shown, and who hears of its purchase.</summary>
/// <param name="Disposable">Its buy button works until this ends.</param>
public sealed record OfferPlace(
    ShopType Shop,
    ICollection<IDisposable> Disposable,
    TimerLabelModel? Timer = null,
    bool IsSmall = false,
    Action<ShopOfferModel>? OnComplete = null,
    bool HighlightEnabled = true
)
{
    /// <summary>The countdown of a promotion, if it is to show one and has an end.</summary>
    public static TimerLabelModel? TimerOf(ShopOfferModel offer, long finishTime) =>
        offer.Visual?.Timer == true && finishTime > 0 ? new(DateTime.UnixEpoch.AddMilliseconds(finishTime)) : null;
}

public abstract class BaseOfferBasePresentationModel(ShopOfferModel offer, OfferPlace place, bool isBought)
    : HighlightableCardModel,
        IShopOfferBasePresentationModel
{
    public ShownOffer Offer { get; } = new(offer, place, isBought);
    public ShopOfferModel OfferModel => Offer.Model;
    public virtual IObservable<bool> IsBought => Bought;
    public abstract IButtonModel BuyButton { get; }
    public abstract IObservable<ShopOfferFrameState> FrameState { get; }

    protected bool IsSmall => Offer.Place.IsSmall;
    protected ReactiveProperty<bool> Bought => Offer.Bought;

    public virtual void SetBought()
    {
        Bought.Value = true;
        BuyButton.SwitchState(nameof(PriceVisualState.Purchased));
    }
}

/// <summary>An offer that is bought for a price.</summary>
public abstract class ShopOfferBasePresentationModel(
    ShopOfferModel offer,
    OfferPlace place,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought
) : BaseOfferBasePresentationModel(offer, place, isBought)
{
    public override IButtonWithPriceState BuyButton =>
        field ??= buttons.CreateOfferButton(OfferModel, UiKeyCommand.Empty, Bought.Value);
    public override IObservable<ShopOfferFrameState> FrameState => IsBought.Select(OfferLooks.FrameOf);

    public override void SetBought()
    {
        base.SetBought();
        BuyButton.ShowPurchased();
    }
}

static class OfferLooks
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
