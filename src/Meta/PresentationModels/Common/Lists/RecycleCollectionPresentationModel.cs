/*
 * Backs a scrolling list with its items, their lengths, focus requests and scroll positions. The
 * generic base holds the items and events and leaves the current index to its subclasses; the
 * concrete class stores it. Control runs both ways: a model calls FocusItem, which reaches the
 * view through OnItemFocus, while the view reports its scrolling, which reaches models through
 * OnPositionChangeFromScrollRect.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>A long list in which only the visible cells have views. Its items never
/// change: to show others, create a new list.</summary>
public interface IRecycleCollectionPresentationModel<out T> : ICommonCollectionControlModel<T>
{
    bool CenterContent { get; }
    IObservable<int> OnItemFocus { get; }

    /// <summary>True if the view keeps its scroll position when it receives this list.</summary>
    bool KeepPosition { get; }
    int GetCurrentItemIndex();
    float GetItemLength(IPoolablePresentationModel item);
    float GetSize(int dataIndex);
    void FocusItem(int index);
    IObservable<float> OnPositionChangeFromScrollRect { get; }

    /// <summary>The view calls this whenever it has scrolled.</summary>
    void ChangePositionFromScrollRect(float value);
}

public abstract class BaseRecycleCollectionPresentationModel<T>(
    IReadOnlyList<T> items,
    bool keepPosition,
    IItemSizeProvider itemSizeProvider,
    bool centerContent = false
) : IRecycleCollectionPresentationModel<T>
    where T : IPoolablePresentationModel
{
    readonly ReactiveEvent<float> _onPositionChangeFromScrollRect = new();

    public IReadOnlyList<T> Items => items;
    public virtual bool CenterContent => centerContent;
    public virtual bool KeepPosition => keepPosition;
    public virtual IObservable<int> OnItemFocus => OnItemFocusEvent;
    public IObservable<float> OnPositionChangeFromScrollRect => _onPositionChangeFromScrollRect;

    protected IItemSizeProvider ItemSizeProvider => itemSizeProvider;
    protected ReactiveEvent<int> OnItemFocusEvent { get; } = new();

    public abstract int GetCurrentItemIndex();

    public virtual float GetItemLength(IPoolablePresentationModel item) => itemSizeProvider.Get(item);

    /// <summary>
    /// The index must lie within Items, or the lookup throws. Going through GetItemLength makes an
    /// override of that method count here too.
    /// </summary>
    public virtual float GetSize(int dataIndex) => GetItemLength(items[dataIndex]);

    public virtual void FocusItem(int index) => OnItemFocusEvent.Raise(index);

    public virtual void ChangePositionFromScrollRect(float value) => _onPositionChangeFromScrollRect.Raise(value);
}

public class RecycleCollectionPresentationModel(
    IReadOnlyList<IPoolablePresentationModel> items,
    bool keepPosition,
    IItemSizeProvider itemSizeProvider,
    bool contentCenter = false
)
    : BaseRecycleCollectionPresentationModel<IPoolablePresentationModel>(
        items,
        keepPosition,
        itemSizeProvider,
        contentCenter
    )
{
    /// <summary>
    /// Starts at 0, so the first item counts as current before anything was focused, and
    /// FocusItem(0) on a new list raises nothing.
    /// </summary>
    int _currentItemIndex;

    public override int GetCurrentItemIndex() => _currentItemIndex;

    public override void FocusItem(int index)
    {
        if (index == _currentItemIndex)
            return;
        // Stored before the event, so that a subscriber that asks for the current index gets the
        // new one. The index is not checked against the list.
        _currentItemIndex = index;
        base.FocusItem(index);
    }

    /// <summary>Focuses an item. Does nothing if the item isn't in the list.</summary>
    public void FocusItem(IPoolablePresentationModel item)
    {
        for (var i = 0; i < Items.Count; i++)
        {
            // Compared by reference, since two records with the same content are equal but are
            // separate cells.
            if (!ReferenceEquals(Items[i], item))
                continue;
            // The overload by index skips the event if this item is already current.
            FocusItem(i);
            return;
        }
    }
}
