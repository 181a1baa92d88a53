/*
 * Lets a view start the purchase of one promotion and learn how it goes. Both entry points lead to
 * ConfirmPopup, which enqueues the offer with the purchase model and calls OnPurchased when that
 * reports back. The popup variant overrides these two steps to raise states around them, and its
 * other methods only pass on what the view did.
 */
using Pexa.Meta.Models.Shop;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

public interface IPromoOfferPresentationModel
{
    ShopOfferModel PromoOfferModel { get; }
    bool IsFree { get; }
    void BuyPromoOffer();
}

/// <summary>A single promotion, for a view that shows it on its own rather than as a card in the shop.</summary>
public class PromoOfferPresentationModel(ShopOfferModel offer, IShopOfferPurchaseModel purchases)
    : IPromoOfferPresentationModel,
        IDisposable
{
    /// <summary>
    /// Holds one purchase subscription: starting another disposes the former, whose callback then
    /// no longer runs. Disposing the model does the same.
    /// </summary>
    readonly SerialDisposable _purchase = new();

    public ShopOfferModel PromoOfferModel => offer;
    /// <summary>
    /// A missing price alone isn't enough: an offer with an in-app purchase is not free even if its
    /// price is null or 0.
    /// </summary>
    public bool IsFree => !offer.HasInApp && offer.Price is null or { Amount: 0 };

    public void BuyPromoOffer() => ConfirmPopup(null);

    public virtual void ConfirmPopup(Action? onPurchaseCompleted) =>
        _purchase.Disposable = purchases
            .EnqueueComplexOffer(offer, ShopType.PromoShop)
            .Subscribe(_ => OnPurchased(onPurchaseCompleted));

    public void Dispose() => _purchase.Dispose();

    protected virtual void OnPurchased(Action? onComplete) => onComplete?.Invoke();
}

/// <summary>A promotion that also reports the progress of the purchase to its view.</summary>
public sealed class PromoOfferForPopupPresentationModel(
    ShopOfferModel offer,
    IShopOfferPurchaseModel purchases,
    IReadOnlyStateContainer<Player> state
) : PromoOfferPresentationModel(offer, purchases)
{
    readonly ReactiveEvent<States> _onChangeState = new();

    public enum States
    {
        Purchased,
        ConfirmPurchase,
        CancelPurchase,
        CurrencyClicked,
        NotEnoughMoney,
        AfterMoneyBought,
        CancelPurchaseAdditionalCurrency,
    }

    public IObservable<States> OnChangeState => _onChangeState;

    public override void ConfirmPopup(Action? onPurchaseCompleted)
    {
        // The purchase is enqueued whether or not the player can pay; the check below only selects
        // the state to report.
        base.ConfirmPopup(onPurchaseCompleted);
        // An offer without a price counts as payable, so it reports ConfirmPurchase.
        var canPay = PromoOfferModel.Price is not { } price || state.State.IsEnoughCurrency(price);
        _onChangeState.Raise(canPay ? States.ConfirmPurchase : States.NotEnoughMoney);
    }

    public void CancelPopupCallback() => _onChangeState.Raise(States.CancelPurchase);

    public void OnTopHudCurrenciesCallback() => _onChangeState.Raise(States.CurrencyClicked);

    public void OnCancelPurchaseAdditionalCurrency() => _onChangeState.Raise(States.CancelPurchaseAdditionalCurrency);

    protected override void OnPurchased(Action? onComplete)
    {
        // The view hears Purchased before the caller's callback runs and AfterMoneyBought once it
        // has returned.
        _onChangeState.Raise(States.Purchased);
        base.OnPurchased(onComplete);
        _onChangeState.Raise(States.AfterMoneyBought);
    }
}
