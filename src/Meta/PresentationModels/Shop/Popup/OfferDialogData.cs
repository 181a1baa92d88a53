using Kestro.DataQueue;

namespace Pexa.Meta.PresentationModels;

/// <summary>The popup with promotions that the player hasn't seen yet.</summary>
public sealed class OfferDialogData(RecycleCollectionPresentationModel offers) : FullScreenPopupData
{
    readonly ReactiveProperty<RecycleCollectionPresentationModel> _recycle = new(offers);
    readonly ReactiveEvent<Actions> _action = new();

    public enum Actions
    {
        Show,
        Hide,
        Close,
    }

    public override FullScreenDialogType DialogType => FullScreenDialogType.OfferPopup;
    public IReadOnlyReactiveProperty<RecycleCollectionPresentationModel> RecycleCollection => _recycle;
    public IObservable<Actions> Action => _action;

    public void SetOffer(RecycleCollectionPresentationModel model) => _recycle.Value = model;

    public void TriggerAction(Actions action) => _action.Raise(action);
}

/// <summary>Holds the present offer popup; null if there is none. There is at most one at a time.</summary>
public sealed class OfferDialogDataHolder
    : IDataHolder<OfferDialogData?>,
        ICurrentDataProvider<OfferDialogData>,
        IDisposable
{
    readonly ReactiveProperty<OfferDialogData?> _current = new();

    public IReadOnlyReactiveProperty<OfferDialogData?> CurrentItem => _current;

    public OfferDialogData? Data
    {
        get => _current.Value;
        set => _current.Value = value;
    }

    public void Dispose() => _current.Dispose();
}
