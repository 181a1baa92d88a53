namespace Pexa.Meta.PresentationModels;

/// <summary>The wallet: a row of currency counters, with or without a button for getting more.</summary>
public sealed class CurrencyPanelPresentationModel(CommonCollectionModel collection, bool showsStoreButton)
{
    public const string ALL = "All";
    public const string Currency = "Currency";

    readonly ReactiveEvent<Unit> _click = new();

    public CommonCollectionModel CurrencyCollection => collection;

    /// <summary>Name of the view's visual state.</summary>
    public string State => showsStoreButton ? ALL : Currency;
    public IObservable<Unit> Click => _click;

    /// <summary>The view calls this when the player clicks the wallet to get more.</summary>
    public void Store() => _click.Raise();
}
