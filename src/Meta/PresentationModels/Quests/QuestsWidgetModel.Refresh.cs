using Pexa.Meta.Models;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.PresentationModels;

public sealed partial class QuestsWidgetModel
{
    const AdPlace AdQuestCdPlacement = AdPlace.AdQuestsCdSkip;

    public IObservable<(ButtonModel? Ad, ButtonWithPriceModel? Price)> RefreshButtons =>
        Observable.Create<(ButtonModel?, ButtonWithPriceModel?)>(observer =>
        {
            var clicks = new CompositeDisposable();
            observer.OnNext(IsAllDone() ? OfferRefresh(clicks) : default);
            return clicks;
        });

    /// <summary>Neither has a key: in the lobby, the one to go on belongs to the fight button.</summary>
    (ButtonModel?, ButtonWithPriceModel?) OfferRefresh(CompositeDisposable clicks)
    {
        var info = mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(AdQuestCdPlacement));
        var counters = container.State.PlayerAds;
        var place = AdQuestCdPlacement.DtoToMetaState();
        if (info.IsAds(counters.GetAdDailyCounterByPlace(place)))
            return (OfferAd(clicks), null);
        if (info.IsCurrency(counters.GetCurrencyDailyCounterByPlace(place)) && info.Currencies is [_, ..] price)
            return (null, OfferPurchase(price, clicks));
        return default;
    }

    ButtonModel? OfferAd(CompositeDisposable clicks)
    {
        if (advertisement == null)
            return null;

        var button = new ButtonModel(UiKeyCommand.Empty);
        var watched = button.OnClick.SelectMany(_ => advertisement.TryShowVideo(AdQuestCdPlacement));
        clicks.Add(watched.Where(isEarned => isEarned).Subscribe(_ => Refresh(navigator.OpenReward)));
        return button;
    }

    ButtonWithPriceModel OfferPurchase(IReadOnlyList<pexaDTO.Currency> price, CompositeDisposable clicks)
    {
        var button = PriceButton(UiKeyCommand.Empty);
        clicks.Add(button.OnClick.Subscribe(_ => Ask()));
        return button;

        ButtonWithPriceModel PriceButton(UiKeyCommand key) => new(price, key, mediator, container, navigator);

        void Ask()
        {
            var confirm = PriceButton(UiKeyCommand.Continue);
            var dialog = new RefreshConfirmDialogData(confirm, price[0].Amount, nameof(QuestType.DAILY_QUEST));
            confirm.OnClick.Take(1).Subscribe(_ => Refresh()).AddTo(dialog);
            dialogs.Enqueue(dialog);
        }
    }

    /// <summary>What has been paid for goes through, also when the widget is gone meanwhile.</summary>
    void Refresh(Action? onConfirmed = null)
    {
        var loot = mediator.Dispatch(new AdvertisementQuery.GenerateAdvertisingLoot(AdQuestCdPlacement));
        mediator
            .Dispatch(new AdvertisementCommand.ConfirmAdvertisement(AdQuestCdPlacement, loot, LootStorageType.Queue))
            .Subscribe(_ =>
            {
                onConfirmed?.Invoke();
                mediator.Dispatch(new QuestsCommand.RefreshQuests()).Subscribe();
            });
    }
}
