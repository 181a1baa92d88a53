using Kestro.DataQueue;

namespace Pexa.Meta.PresentationModels;

public interface IOfferPopupTrigger
{
    IObservable<OfferDialogData> Offer { get; }
}

/// <summary>
/// Creates an offer popup one frame after an event of the menus. Events during an open popup are ignored.
/// </summary>
public abstract class OfferPopupTrigger(ICurrentDataProvider<OfferDialogData> current)
    : IOfferPopupTrigger,
        IInitializable,
        IDisposable
{
    readonly ReactiveEvent<OfferDialogData> _offer = new();
    readonly CompositeDisposable _subscriptions = [];

    public IObservable<OfferDialogData> Offer => _offer;

    protected abstract IObservable<Unit> Trigger { get; }

    /// <summary>The popup's subscriptions. They are disposed when the popup closes.</summary>
    protected CompositeDisposable DataDisposable { get; } = [];

    bool IsFree => current.CurrentItem.Value == null;

    public void Initialize()
    {
        _subscriptions.Add(current.CurrentItem.Where(popup => popup == null).Subscribe(_ => DataDisposable.Clear()));
        _subscriptions.Add(Trigger.Where(_ => IsFree).DelayFrame().Where(_ => IsFree).Subscribe(_ => Fire()));
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        DataDisposable.Dispose();
        _offer.Complete();
    }

    protected abstract OfferDialogData? CreateOfferData();

    void Fire()
    {
        if (CreateOfferData() is { } data)
            _offer.Raise(data);
    }
}
