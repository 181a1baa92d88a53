namespace Pexa.Meta.PresentationModels;

/// <summary>A long list that can be scrolled from the side of the models, to keep it in step with another.</summary>
public interface IConnectedCollectionPresentationModel : IRecycleCollectionPresentationModel<IPoolablePresentationModel>
{
    IObservable<float> OnPositionChangeFromModel { get; }
    void ChangePositionFromModel(float position);
}

public sealed class ConnectedCollectionPresentationModel(
    IReadOnlyList<IPoolablePresentationModel> items,
    bool keepPosition,
    IItemSizeProvider itemSizeProvider,
    bool contentCenter = false
)
    : RecycleCollectionPresentationModel(items, keepPosition, itemSizeProvider, contentCenter),
        IConnectedCollectionPresentationModel
{
    readonly ReactiveEvent<float> _onPositionChangeFromModel = new();

    public IObservable<float> OnPositionChangeFromModel => _onPositionChangeFromModel;

    public void ChangePositionFromModel(float position) => _onPositionChangeFromModel.Raise(position);
}
