/*
 * Handles purchases that start in the menus: shop offers, the battle pass, and prices that the
 * player can't afford. A missing currency leads to an exchange dialog, to the shop or to a toast,
 * depending on its type. The exchange dialog is remembered together with the dialog beneath it, so
 * that both can be closed if the player then lacks rubies too and is sent to the shop.
 */
using Pexa.Meta.Models.Shop;
using Pexa.Meta.Platform.Payments;
using static Pexa.Meta.PresentationModels.CurrencyConstants;

namespace Pexa.Meta.PresentationModels;

public sealed partial class MetaNavigator
{
    public const string GOLD_SESCRIPTION = "not_enough_currency_description";
    public const string GACHA1_DESCRIPTION = "not_enough_gacha_keys1_description";
    public const string GACHA2_DESCRIPTION = "not_enough_gacha_keys2_description";

    /// <summary>
    /// The last dialog that offered to buy missing currency, and the dialog that was open when it appeared.
    /// </summary>
    (DialogData Offer, BaseDialogData? Origin)? _shortfall;

    public void CallAdditionalPurchasePopup(pexaDTO.Currency currency, Action? onSuccess = null)
    {
        switch (currency.Type)
        {
            case GOLD:
                ShowConvertCurrencyDialog(currency, GOLD_SESCRIPTION, onSuccess);
                break;
            case GACHA1:
                ShowConvertCurrencyDialog(currency, GACHA1_DESCRIPTION, onSuccess);
                break;
            case GACHA2:
                ShowConvertCurrencyDialog(currency, GACHA2_DESCRIPTION, onSuccess);
                break;
            // Rubies are what the exchange dialogs take, so there is no dialog for them. The open
            // dialog is closed first, then the shop opens; onSuccess isn't called.
            case RUBY:
                DropCurrentDialog();
                OnCurrencyButton();
                break;
            case EVENT1 or EVENT2:
                toasts.Publish(new ToastModel(LabelModel.Alias("toast_not_enough_event_currency")));
                break;
        }
    }

    /// <summary>
    /// Defer sends the command at subscription, so each subscription is a purchase of its own.
    /// </summary>
    public IObservable<Unit> OnShopBuyButtonClick(ShopOfferModel offer, pexaDTO.ShopType shopType) =>
        Observable.Defer(() => mediator.Dispatch(new ShopCommand.BuyOffer(offer, PurchaseSource.Shop, shopType)));

    public void BuyBattlePassLevels()
    {
        // Levels are sold only for a paid pass; without one, the pass itself is offered instead.
        if (!state.State.FandraPassSeason.Paid)
        {
            BuyBattlePass();
            return;
        }
        var dialog = passDialogs.Value.CreateBuyLevels();
        dialog.AddCurrency(GOLD, RUBY);
        dialogQueue.Enqueue(dialog);
    }

    public void BuyBattlePass(Action? onComplete = null)
    {
        var dialog = passDialogs.Value.CreatePurchase();
        // Tied to the closing of the dialog, so it doesn't tell whether the pass was bought.
        if (onComplete != null)
            dialog.OnClose.Subscribe(_ => onComplete()).AddTo(dialog);
        dialogQueue.Enqueue(dialog);
    }

    /// <summary>
    /// Closes the open dialog. If it is the offer of missing currency, the dialog below it is closed too, since that
    /// would cover the shop.
    /// </summary>
    void DropCurrentDialog()
    {
        var current = dialogQueue.CurrentItem.Value;
        if (_shortfall is var (offer, origin) && offer == current)
            Drop(origin);
        Drop(current);
    }

    /// <summary>
    /// The queue has an overload for each of the two kinds. Null or another kind is left alone.
    /// </summary>
    void Drop(BaseDialogData? data)
    {
        if (data is DialogData dialog)
            dialogQueue.Dequeue(dialog);
        else if (data is FullScreenPopupData popup)
            dialogQueue.Dequeue(popup);
    }

    void ShowConvertCurrencyDialog(pexaDTO.Currency price, string descriptionAlias, Action? onSuccess)
    {
        // Only the difference is bought: for a price of 500 and a balance of 320 it is 180. The
        // caller must have found the price too high, or the amount would not be positive.
        var shortfall = new pexaDTO.Currency
        {
            Type = price.Type,
            Amount = price.Amount - state.State.GetCurrencyAmountByType(price.Type),
        };
        var quote = mediator.Dispatch(new CurrencyQuery.AdditionalCurrencyPurchase(shortfall));
        var dialog = additionalCurrencyDialogs.Value.Create(
            price.Type,
            (int)shortfall.Amount,
            quote.Currency,
            Buy,
            descriptionAlias
        );
        dialog.AddCurrency(price.Type, RUBY);
        // Recorded before the offer is queued, while the current item is still the dialog that led
        // here.
        _shortfall = (dialog, dialogQueue.CurrentItem.Value);
        dialogQueue.Enqueue(dialog);

        void Buy()
        {
            // Uses the quote that the dialog showed, so the exchange isn't calculated anew.
            mediator.Dispatch(new CurrencyCommand.ExchangeCurrency(quote));
            onSuccess?.Invoke();
        }
    }
}
