using System.Numerics;
using System.Reactive;
using System.Runtime.InteropServices;
using Engine.Hosting;
using Engine.Reactive;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Supplies a <see cref="RecyclingList"/> with its entries.</summary>
public interface IListSource
{
    int Count();

    /// <summary>Length of an entry along the list.</summary>
    float Size(int index);

    /// <summary>Returns a view that shows the entry, a new one or one out of a pool.</summary>
    ListCell View(int index);

    /// <summary>Takes back a view that is no longer seen.</summary>
    void Release(ListCell cell) => cell.Object.Active = false;
}

/// <summary>The component on the top object of each view in a <see cref="RecyclingList"/>.</summary>
public class ListCell : SceneBehaviour
{
    public int Index { get; internal set; } = -1;

    /// <summary>False once the list no longer shows the cell.</summary>
    public bool IsShown { get; internal set; }
    public RectTransform Rect => Object.GetOrAdd<RectTransform>();
}

/// <summary>A list of any length that only has views for the entries in sight. It stands beside a
/// <see cref="ScrollRect"/>, whose direction it follows.</summary>
public sealed class RecyclingList : SceneBehaviour, IRectListener
{
    readonly ReactiveEvent<ListCell> visibility = new();
    readonly ReactiveEvent<Unit> scrolled = new();
    List<ListCell> cells = [];
    float[] ends = [];
    IListSource? source;
    ScrollRect? scroll;
    int count;
    float lastOffset = float.NaN,
        spacing;
    Vector4 padding;
    IDisposable? following;

    public float Spacing
    {
        get => spacing;
        set
        {
            spacing = value;
            RecomputeSizes();
        }
    }

    /// <summary>Left, bottom, right, top.</summary>
    public Vector4 Padding
    {
        get => padding;
        set
        {
            padding = value;
            RecomputeSizes();
        }
    }

    /// <summary>How many points beyond each end of the viewport entries already have their views.</summary>
    public float Ahead { get; set; } = 40;

    public IListSource? Source
    {
        get => source;
        set
        {
            ReleaseAll();
            source = value;
            Reload();
        }
    }

    public ScrollRect Scroll =>
        scroll ??=
            Object.Get<ScrollRect>()
            ?? throw new InvalidOperationException($"{Object} needs a ScrollRect beside its RecyclingList.");
    public IReadOnlyList<ListCell> ActiveCells => cells;

    /// <summary>Raised when a cell comes into sight or leaves it; see <see cref="ListCell.IsShown"/>.</summary>
    public IObservable<ListCell> CellVisibilityChanged => visibility;
    public IObservable<Unit> Scrolled => scrolled;

    int Axis => Scroll.Vertical ? 1 : 0;
    float Before => Axis == 1 ? padding.W : padding.X;
    public float ViewportLength => Scroll.View.Size[Axis];

    /// <summary>Distance from the start of the content to that of the viewport.</summary>
    public float ScrollPosition
    {
        get => Scroll.Offset[Axis];
        set
        {
            var offset = Scroll.Offset;
            offset[Axis] = value;
            Scroll.JumpTo(offset);
            Refresh();
        }
    }

    /// <summary>Where an entry begins, or with <paramref name="after"/> where it ends, along the content.</summary>
    public float PositionOf(int index, bool after = false) =>
        after ? ends[index]
        : index == 0 ? Before
        : ends[index - 1] + spacing;

    /// <summary>Asks the source for all entries anew.</summary>
    public void Reload(bool keepPosition = false)
    {
        ReleaseAll();
        RecomputeSizes();
        ScrollPosition = keepPosition ? Math.Clamp(ScrollPosition, 0, Scroll.Hidden[Axis]) : 0;
    }

    /// <summary>Gives all views back, and shows nothing until <see cref="Reload"/>. The scroll position
    /// stays.</summary>
    public void Clear()
    {
        ReleaseAll();
        count = 0;
    }

    public bool RecomputeSizes()
    {
        if (source == null || !IsRunning)
            return false;
        count = source.Count();
        if (ends.Length < count)
            ends = new float[count * 2];
        var at = Before;
        for (var i = 0; i < count; i++)
        {
            at += source.Size(i);
            ends[i] = at;
            at += spacing;
        }
        var whole = (count > 0 ? at - spacing : at) + (Axis == 1 ? padding.Y : padding.Z);
        Scroll.Content.SetSize(Axis, whole);
        lastOffset = float.NaN;
        foreach (var cell in cells)
            Arrange(cell);
        Refresh();
        return true;
    }

    /// <summary>Scrolls to an entry at once, so that a point of the entry meets a point of the viewport.</summary>
    /// <param name="scrollerOffset">The point of the viewport: 0 is its start, 1 its end.</param>
    /// <param name="cellOffset">The point of the entry, likewise.</param>
    /// <param name="useSpacing">Counts half the spacing on either side as part of the entry.</param>
    public void Jump(
        int index,
        float scrollerOffset = 0,
        float cellOffset = 0,
        bool useSpacing = true,
        Action? onDone = null
    )
    {
        if (count == 0)
            return;
        index = Math.Clamp(index, 0, count - 1);
        var from = PositionOf(index);
        var to = PositionOf(index, after: true);
        if (useSpacing)
        {
            from = from - spacing / 2;
            to = to + spacing / 2;
        }
        ScrollPosition = Math.Clamp(
            float.Lerp(from, to, cellOffset) - ViewportLength * scrollerOffset,
            0,
            Scroll.Hidden[Axis]
        );
        onDone?.Invoke();
    }

    protected internal override void OnEnabled()
    {
        following ??= Scroll.Scrolled.Subscribe(_ => scrolled.Raise(Unit.Default));
        RecomputeSizes();
    }

    protected internal override void OnDestroyed() => following?.Dispose();

    protected internal override void OnLateFrame(in FrameTime time) => Refresh();

    public void OnRectChanged()
    {
        lastOffset = float.NaN;
        Refresh();
    }

    /// <summary>Gives back the views that scrolled out of sight, and fetches those that came into it.</summary>
    public void Refresh()
    {
        if (source == null || !IsRunning)
            return;
        var offset = Scroll.Offset[Axis];
        if (offset == lastOffset)
            return;
        lastOffset = offset;
        var from = offset - Ahead;
        var to = offset + ViewportLength + Ahead;
        for (var i = cells.Count - 1; i >= 0; i--)
            if (cells[i].Index >= count || ends[cells[i].Index] < from || PositionOf(cells[i].Index) > to)
                Release(i);
        for (var index = FirstAfter(from); index < count && PositionOf(index) <= to; index++)
            if (!HasCellFor(index))
                Show(index);
    }

    bool HasCellFor(int index)
    {
        foreach (var cell in CollectionsMarshal.AsSpan(cells))
            if (cell.Index == index)
                return true;
        return false;
    }

    int FirstAfter(float position)
    {
        var found = ends.AsSpan(0, count).BinarySearch(position);
        return found < 0 ? ~found : found;
    }

    void Show(int index)
    {
        var cell = source!.View(index);
        if (cell.Object.Parent != Scroll.Content.Object)
            cell.Object.SetParent(Scroll.Content.Object);
        cell.Index = index;
        cell.IsShown = true;
        cell.Object.Active = true;
        Arrange(cell);
        cells.Add(cell);
        visibility.Raise(cell);
    }

    void Arrange(ListCell cell)
    {
        if (cell.Index >= count)
            return;
        var axis = Axis;
        var rect = cell.Rect;
        var from = PositionOf(cell.Index);
        var length = ends[cell.Index] - PositionOf(cell.Index);
        // The cell is as wide as the content across the list; along the list it is placed from the start.
        var min = Vector2.Zero;
        var max = Vector2.One;
        var pivot = new Vector2(0.5f);
        min[axis] = max[axis] = pivot[axis] = axis;
        rect.AnchorMin = min;
        rect.AnchorMax = max;
        rect.Pivot = pivot;
        var size = Vector2.Zero;
        var position = Vector2.Zero;
        size[axis] = length;
        position[axis] = axis == 1 ? -from : from;
        var (low, high) = axis == 1 ? (padding.X, padding.Z) : (padding.Y, padding.W);
        size[1 - axis] = -low - high;
        position[1 - axis] = (low - high) / 2;
        rect.SizeDelta = size;
        rect.AnchoredPosition = position;
    }

    void Release(int cellIndex)
    {
        var cell = cells[cellIndex];
        cells.RemoveAt(cellIndex);
        cell.IsShown = false;
        visibility.Raise(cell);
        if (!cell.IsDestroyed)
            source!.Release(cell);
    }

    void ReleaseAll()
    {
        while (cells.Count > 0)
            Release(cells.Count - 1);
        lastOffset = float.NaN;
    }

    protected internal override void OnCopied()
    {
        cells = [];
        ends = [];
        source = null;
        scroll = null;
        following = null;
    }
}
