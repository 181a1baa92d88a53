/*
 * Adds a scroll channel from the model to the recycling list. The base class reports positions
 * that come from the view, and this one sends positions to it through a separate event, so a
 * listener can tell which side moved the list.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>A long list that models can scroll, to keep it in step with another list.</summary>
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

    /// <summary>
    /// Only raises the event; the position is not stored here.
    /// </summary>
    public void ChangePositionFromModel(float position) => _onPositionChangeFromModel.Raise(position);
}
