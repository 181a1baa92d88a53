namespace Pexa.Meta.PresentationModels;

/// <summary>The wallet.</summary>
public sealed class CurrencyPanelPresentationModel(CommonCollectionModel collection, bool options)
{
    public const string ALL = "All";
    public const string Currency = "Currency";

    readonly ReactiveEvent<Unit> _click = new();

    public CommonCollectionModel CurrencyCollection => collection;

    /// <summary>The name of a state of the view.</summary>
    public string State => options ? ALL : Currency;
    public IObservable<Unit> Click => _click;

    /// <summary>The player wants more.</summary>
    public void Store() => _click.Raise();
}
