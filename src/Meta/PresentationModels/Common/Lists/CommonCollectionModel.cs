/*
 * Holds the items of a list for a view and announces when they are replaced as a whole. The
 * selectable variant leaves the selection to a SelectableItemsCollection and reads the result back
 * from it.
 */
namespace Pexa.Meta.PresentationModels;

public interface ICommonCollectionControlModel<out T>
{
    IReadOnlyList<T> Items { get; }

    /// <summary>Emits after <see cref="Items"/> was replaced. Lists that never change emit nothing.</summary>
    IObservable<Unit> OnItemsUpdate => Observable.Empty<Unit>();
}

public class CommonCollectionModel(IReadOnlyList<IPoolablePresentationModel>? items)
    : ICommonCollectionControlModel<IPoolablePresentationModel>
{
    readonly ReactiveEvent<Unit> _onItemsUpdate = new();

    /// <summary>
    /// Copies the sequence, while the other constructor keeps the caller's list itself.
    /// </summary>
    public CommonCollectionModel(IEnumerable<IPoolablePresentationModel>? items)
        : this(items?.ToList()) { }

    /// <summary>
    /// The setter swaps the list silently; UpdateItems also tells the subscribers.
    /// </summary>
    public IReadOnlyList<IPoolablePresentationModel> Items { get; set; } = items ?? [];
    public IObservable<Unit> OnItemsUpdate => _onItemsUpdate;

    public void UpdateItems(IReadOnlyList<IPoolablePresentationModel> items)
    {
        // Replaced before the event, which carries no data: subscribers read Items again.
        Items = items;
        _onItemsUpdate.Raise();
    }
}

/// <summary>A list in which one item at a time is selected. It doesn't dispose its items.</summary>
public sealed class SelectableCollectionModel : CommonCollectionModel, IDisposable
{
    readonly SelectableItemsCollection _selectableItems;

    /// <summary>
    /// Only items that implement ISelectableModel take part in the selection, and they come from
    /// the list given here, not from a later UpdateItems.
    /// </summary>
    public SelectableCollectionModel(
        IEnumerable<IPoolablePresentationModel>? items,
        ISelectableModel? initialSelect = null
    )
        : base(items) => _selectableItems = new(Items.OfType<ISelectableModel>(), initialSelect);

    public ISelectableModel? Selected => _selectableItems.SelectedModel.Value;

    public void Dispose() => _selectableItems.Dispose();
}
