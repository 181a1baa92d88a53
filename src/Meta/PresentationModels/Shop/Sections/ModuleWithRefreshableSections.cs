using Pexa.Meta.Models;
using Pexa.Meta.Platform.Advertising;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// A screen whose sections can get new offers: for watching an advertisement, up to a daily limit, and after that for a
/// price.
/// </summary>
public abstract class ModuleWithRefreshableSections<T>(
    IMediator mediator,
    IReadOnlyStateContainer<Player> container,
    ScrollsConfig.ScrollModel configScrollModel,
    IAdvertisement advertisement,
    IDialogDataQueue dialogData,
    IMetaNavigator metaNavigator
) : ModuleWithScrollModel<T>(mediator, container, configScrollModel)
    where T : class, IHighlightablePresentationModel
{
    /// <summary>The refresh that the server is asked for. It continues when the buttons are replaced, as the refresh
    /// itself does.</summary>
    readonly SerialDisposable _refresh = new();

    protected IDialogDataQueue DialogQueue => dialogData;

    public override void Dispose()
    {
        base.Dispose();
        _refresh.Dispose();
    }

    /// <summary>Shows the new offers. Called when the server has confirmed a refresh.</summary>
    protected abstract void RefreshModuleCommand(ICollection<IDisposable> disposable);

    /// <summary>
    /// Creates the button that gets new offers. At most one of the two is not null. Everything that they start ends
    /// with <paramref name="disposable"/>.
    /// </summary>
    protected (ButtonWithPriceModel? Price, IButtonModel? Ad) GetRefreshButtons(
        AdPlace placement,
        ICollection<IDisposable> disposable,
        string header
    )
    {
        var info = Mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(placement));
        var ads = Container.State.PlayerAds;
        if (info.IsAds(ads.GetAdDailyCounterByPlace(placement.DtoToMetaState())))
            return (null, CreateAdButton(placement, disposable));
        if (
            !info.IsCurrency(ads.GetCurrencyDailyCounterByPlace(placement.DtoToMetaState()))
            || info.Currencies is not [_, ..] price
        )
            return (null, null);

        var button = CreatePriceButton(price, UiKeyCommand.OptionalButton2);
        disposable.Add(button.OnClick.Subscribe(_ => AskToPay(placement, price, disposable, header)));
        return (button, null);
    }

    ButtonModel CreateAdButton(AdPlace placement, ICollection<IDisposable> disposable)
    {
        var button = new ButtonModel(UiKeyCommand.OptionalButton2);
        disposable.Add(
            advertisement
                .ShowVideoOn(button.OnClick, placement)
                .Subscribe(_ => _refresh.Disposable = Confirm(placement).Subscribe(_ => ShowReward()))
        );
        return button;

        void ShowReward()
        {
            metaNavigator.OpenReward();
            RefreshModuleCommand(disposable);
        }
    }

    void AskToPay(
        AdPlace placement,
        IReadOnlyList<pexaDTO.Currency> price,
        ICollection<IDisposable> disposable,
        string header
    )
    {
        var button = CreatePriceButton(price, UiKeyCommand.Continue);
        disposable.Add(
            button.OnClick.Take(1).SelectMany(_ => Confirm(placement)).Subscribe(_ => RefreshModuleCommand(disposable))
        );
        DialogQueue.Enqueue(new RefreshConfirmDialogData(button, price[0].Amount, header));
    }

    // The command is the same for an advertisement and for a payment. Its handler tells them apart by the same limits.
    IObservable<Unit> Confirm(AdPlace placement)
    {
        var loot = Mediator.Dispatch(new AdvertisementQuery.GenerateAdvertisingLoot(placement));
        return Mediator.Dispatch(new AdvertisementCommand.ConfirmAdvertisement(placement, loot, LootStorageType.Queue));
    }

    ButtonWithPriceModel CreatePriceButton(IEnumerable<pexaDTO.Currency> price, UiKeyCommand key) =>
        new(price, key, Mediator, Container, metaNavigator);
}
