/*
 * Offers new daily quests once all current ones are done, for a video or for a price. Each
 * subscription to RefreshButtons works out the offer once and emits one pair, in which at most one
 * button is set. Both ways end in Refresh, which confirms the placement with its loot and requests
 * new quests only after that confirmation has answered.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Platform.Advertising;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.PresentationModels;

public sealed partial class QuestsWidgetModel
{
    const AdPlace AdQuestCdPlacement = AdPlace.AdQuestsCdSkip;

    public IObservable<(ButtonModel? Ad, ButtonWithPriceModel? Price)> RefreshButtons =>
        Observable.Create<(ButtonModel?, ButtonWithPriceModel?)>(observer =>
        {
            var clicks = new CompositeDisposable();
            // The default is a pair of nulls, meaning no button. The stream stays open after this
            // value, because disposing the subscription is what disconnects the clicks.
            observer.OnNext(IsAllDone() ? OfferRefresh(clicks) : default);
            return clicks;
        });

    /// <summary>
    /// Creates the button that gets new quests. It has no key, since in the lobby the key for "continue" belongs to the
    /// fight button.
    /// </summary>
    (ButtonModel?, ButtonWithPriceModel?) OfferRefresh(CompositeDisposable clicks)
    {
        var info = mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(AdQuestCdPlacement));
        var counters = container.State.PlayerAds;
        var placement = AdQuestCdPlacement.DtoToMetaState();
        // The advertisement is checked first, so a price is offered only when the placement's
        // daily counter no longer allows a video.
        if (info.IsAds(counters.GetAdDailyCounterByPlace(placement)))
            return (OfferAd(clicks), null);
        // The list pattern demands at least one currency, since the confirmation dialog reads
        // price[0].
        if (info.IsCurrency(counters.GetCurrencyDailyCounterByPlace(placement)) && info.Currencies is [_, ..] price)
            return (null, OfferPurchase(price, clicks));
        return default;
    }

    ButtonModel? OfferAd(CompositeDisposable clicks)
    {
        if (advertisement == null)
            return null;

        var button = new ButtonModel(UiKeyCommand.Empty);
        var watched = advertisement.ShowVideoOn(button.OnClick, AdQuestCdPlacement);
        // Refresh runs when the video stream fires, not on the click itself. Only this path opens
        // the reward screen.
        clicks.Add(watched.Subscribe(_ => Refresh(navigator.OpenReward)));
        return button;
    }

    ButtonWithPriceModel OfferPurchase(IReadOnlyList<pexaDTO.Currency> price, CompositeDisposable clicks)
    {
        var button = PriceButton(UiKeyCommand.Empty);
        // This click only opens the confirmation. The refresh hangs on the second button, inside
        // the dialog.
        clicks.Add(button.OnClick.Subscribe(_ => AskToConfirm()));
        return button;

        ButtonWithPriceModel PriceButton(UiKeyCommand key) => new(price, key, mediator, container, navigator);

        void AskToConfirm()
        {
            var confirm = PriceButton(UiKeyCommand.Continue);
            var dialog = new RefreshConfirmDialogData(confirm, price[0].Amount, nameof(QuestType.DAILY_QUEST));
            // Take(1) keeps a double click from refreshing twice. The subscription belongs to the
            // dialog and not to the clicks of the panel, so it outlives the panel.
            confirm.OnClick.Take(1).Subscribe(_ => Refresh()).AddTo(dialog);
            dialogs.Enqueue(dialog);
        }
    }

    /// <summary>
    /// Gets new quests. The requests are not cancelled when the panel closes, since the player has already paid.
    /// </summary>
    void Refresh(Action? onConfirmed = null)
    {
        var loot = mediator.Dispatch(new AdvertisementQuery.GenerateAdvertisingLoot(AdQuestCdPlacement));
        mediator
            .Dispatch(new AdvertisementCommand.ConfirmAdvertisement(AdQuestCdPlacement, loot, LootStorageType.Queue))
            .Subscribe(_ =>
            {
                // Runs before the quests are requested, so the reward screen doesn't wait for the
                // second request.
                onConfirmed?.Invoke();
                mediator.Dispatch(new QuestsCommand.RefreshQuests()).Subscribe();
            });
    }
}
