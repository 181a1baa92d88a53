/*
 * Supplies a recycling list with counts, sizes and views through IListSource, and takes views back
 * through Release. OnAwake has to run before the first model arrives, since it saves the
 * template's padding and registers the source. Each model update then reloads the list, centres
 * short content and connects focus and scrolling to the model. When the model's bindings are
 * disposed, Clear empties the list again.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>Base of lists of any length. Only the visible items have a view, which comes from a pool.</summary>
public abstract class BaseRecycleCollectionControl<T> : BaseControl<IRecycleCollectionPresentationModel<T>>, IListSource
    where T : IPoolablePresentationModel
{
    IPoolableControlsFactory _factory = null!;
    /// <summary>
    /// The padding from the template. ContentToCenter starts from it each time, so the offsets it
    /// adds don't pile up.
    /// </summary>
    Vector4 _initialPadding;
    /// <summary>
    /// While this is false, Count gives 0 without touching Model.
    /// </summary>
    bool _isFilled;

    public RecyclingList List { get; set; } = null!;
    public bool IgnorePaddingWhileCentering { get; set; }
    public bool DisableScrollingWhenLowItemsCount { get; set; } = true;

    /// <summary>Whether an item in focus is moved to the middle even if it is visible already.</summary>
    public bool AutoCenterOnFocus { get; set; }

    bool IsVertical => List.Scroll.Vertical;

    [Inject]
    public void SetFactory(IPoolableControlsFactory factory) => _factory = factory;

    public void UpdateCellSize() => List.RecomputeSizes();

    public void FocusOnItem(int currentIndex)
    {
        if (!List.IsRunning || currentIndex < 0 || currentIndex >= Count())
            return;
        var begin = List.PositionOf(currentIndex);
        var end = List.PositionOf(currentIndex, after: true);
        // Part of the viewport that the item takes together with its spacing. An item of 180 with
        // a spacing of 20 in an unpadded viewport of 1000 gives 0.2, so an item beyond the far end
        // is jumped to at 0.8.
        var share = (end - begin + List.Spacing) / (List.ViewportLength - Along(List.Padding));
        if (AutoCenterOnFocus)
            List.Jump(currentIndex, 0.5f - share);
        else if (begin < List.ScrollPosition)
            List.Jump(currentIndex);
        else if (end > List.ScrollPosition + List.ViewportLength)
            List.Jump(currentIndex, 1 - share);
    }

    /// <summary>Centres a row that is shorter than the viewport. A short column stays at the top.</summary>
    public void ContentToCenter(bool ignorePadding)
    {
        var fits = IsScrollDisabled(ignorePadding);
        var padding = _initialPadding;
        // Drops the padding along the scroll axis only. Y and W belong to a column, X and Z to a
        // row.
        if (fits && ignorePadding)
            padding *= IsVertical ? new Vector4(1, 0, 1, 0) : new Vector4(0, 1, 0, 1);
        // With a viewport of 1000, items of 600 and a padding of 20 at both ends, 180 is added.
        // The row then begins at 200 and ends at 800.
        if (fits && !IsVertical)
            padding.X += (List.ViewportLength - ItemsLength() - Along(padding)) / 2;
        List.Padding = padding;
        if (DisableScrollingWhenLowItemsCount)
            List.Scroll.Enabled = !fits;
        if (fits)
            List.ScrollPosition = 0;
    }

    /// <summary>
    /// The comparison is strict, so content exactly as long as the viewport still counts as
    /// scrollable.
    /// </summary>
    public bool IsScrollDisabled(bool ignorePadding) =>
        ItemsLength() + (ignorePadding ? 0 : Along(_initialPadding)) < List.ViewportLength;

    public int Count() => _isFilled ? Model.Items.Count : 0;

    float IListSource.Size(int index) => Model.GetSize(index);

    /// <summary>
    /// A view from the pool may carry a ListCell from earlier use, which is then taken again.
    /// </summary>
    ListCell IListSource.View(int index) =>
        _factory.Create(Model.Items[index], List.Scroll.Content.Object).Object.GetOrAdd<ListCell>();

    void IListSource.Release(ListCell cell)
    {
        if (cell.Object.Get<PoolableBaseControl>() is { } control)
            control.Release();
        else
            Log.Error("Cant find control on scroller cell to release.", this);
    }

    protected override void OnAwake()
    {
        base.OnAwake();
        _initialPadding = List.Padding;
        List.Source = this;
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Has to be set before Reload, because until then Count reports an empty list.
        _isFilled = true;
        modelBindings.Add(Disposable.Create(Clear));
        List.Reload(Model.KeepPosition);
        UpdateCenterState();
        modelBindings.Add(Model.OnItemFocus.Subscribe(FocusOnItem));
        modelBindings.Add(List.Scrolled.Subscribe(_ => Model.ChangePositionFromScrollRect(List.ScrollPosition)));
        // Repeated at the end of the frame, when the layout has given the viewport its size.
        modelBindings.Add(
            Streams
                .EndOfFrame(1)
                .Subscribe(_ =>
                {
                    UpdateCenterState();
                    UpdateCellSize();
                })
        );
    }

    void Clear()
    {
        _isFilled = false;
        List.Clear();
    }

    void UpdateCenterState()
    {
        if (Model.CenterContent)
            ContentToCenter(IgnorePaddingWhileCentering);
    }

    float Along(Vector4 padding) => IsVertical ? padding.Y + padding.W : padding.X + padding.Z;

    /// <summary>
    /// The content's size includes the padding that the list has now, which ContentToCenter may
    /// have changed. Therefore that padding is subtracted, not the initial one.
    /// </summary>
    float ItemsLength() => List.Scroll.Content.Size[IsVertical ? 1 : 0] - Along(List.Padding);
}

public class RecycleCollectionControl : BaseRecycleCollectionControl<IPoolablePresentationModel>;
