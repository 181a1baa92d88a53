using System.Numerics;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Where a child is put in a space that is larger than itself.</summary>
public enum Alignment
{
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
}

public static class Alignments
{
    /// <summary>The alignment along an axis: 0 is left or below, 0.5 the middle, 1 right or above.</summary>
    public static float Share(this Alignment alignment, int axis) =>
        axis == 0 ? (int)alignment % 3 / 2f : 1 - (int)alignment / 3 / 2f;
}

/// <summary>Base of the groups that give the children of their object sizes and positions.</summary>
public abstract class LayoutGroup : SceneBehaviour, ILayoutElement, ILayoutController, IRectListener
{
    Vector4 padding;
    Alignment alignment;
    Vector2 min = Vector2.Zero,
        preferred = Vector2.Zero,
        flexible = Vector2.Zero;

    protected List<RectTransform> Items { get; private set; } = [];

    /// <summary>Space that stays free within the group: left, bottom, right, top.</summary>
    public Vector4 Padding
    {
        get => padding;
        set => Change(ref padding, value);
    }
    public Alignment Alignment
    {
        get => alignment;
        set => Change(ref alignment, value);
    }

    protected RectTransform Rect => Object.GetOrAdd<RectTransform>();

    protected float TotalPadding(int axis) => axis == 0 ? padding.X + padding.Z : padding.Y + padding.W;

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsRunning)
            LayoutPass.Request(Rect);
    }

    public virtual void Measure(int axis)
    {
        if (axis == 0)
        {
            Items.Clear();
            for (var i = 0; i < Object.Children.Count; i++)
            {
                var child = Object.Children[i];
                if (
                    child.Active
                    && child.Get<RectTransform>() is { } rect
                    && child.Get<LayoutElement>() is not { IgnoresLayout: true, Enabled: true }
                )
                    Items.Add(rect);
            }
        }
        (min[axis], preferred[axis], flexible[axis]) = Needs(axis);
    }

    /// <summary>The least, the preferred and the flexible size of the group along an axis, from those of its
    /// children.</summary>
    protected abstract (float min, float preferred, float flexible) Needs(int axis);

    public abstract void Arrange(int axis);

    public float Min(int axis) => min[axis];

    public float Preferred(int axis) => preferred[axis];

    public float Flexible(int axis) => flexible[axis];

    /// <summary>Where content of this length begins, from the left or lower side.</summary>
    protected float StartOffset(int axis, float length)
    {
        var before = axis == 0 ? padding.X : padding.Y;
        return before + (Rect.Size[axis] - TotalPadding(axis) - length) * alignment.Share(axis);
    }

    protected internal override void OnEnabled() => LayoutPass.Request(Rect);

    protected internal override void OnChildrenChanged() => LayoutPass.Request(Rect);

    protected internal override void OnCopied() => Items = [];

    public void OnRectChanged() => LayoutPass.Request(Rect);
}

/// <summary>Arranges its children in a row or a column.</summary>
public abstract class LinearGroup(int along) : LayoutGroup
{
    float spacing;
    bool controlsWidth = true,
        controlsHeight = true,
        expandsWidth,
        expandsHeight,
        isReversed;

    public float Spacing
    {
        get => spacing;
        set => Change(ref spacing, value);
    }

    /// <summary>Gives children the width that they prefer. When false, they keep their own.</summary>
    public bool ControlsWidth
    {
        get => controlsWidth;
        set => Change(ref controlsWidth, value);
    }
    public bool ControlsHeight
    {
        get => controlsHeight;
        set => Change(ref controlsHeight, value);
    }

    /// <summary>Shares the width that is left among all children.</summary>
    public bool ExpandsWidth
    {
        get => expandsWidth;
        set => Change(ref expandsWidth, value);
    }
    public bool ExpandsHeight
    {
        get => expandsHeight;
        set => Change(ref expandsHeight, value);
    }
    public bool IsReversed
    {
        get => isReversed;
        set => Change(ref isReversed, value);
    }

    bool Controls(int axis) => axis == 0 ? controlsWidth : controlsHeight;

    bool Expands(int axis) => axis == 0 ? expandsWidth : expandsHeight;

    (float min, float preferred, float flexible) NeedsOf(RectTransform item, int axis)
    {
        var own = item.SizeDelta[axis];
        var (min, preferred, flexible) = Controls(axis)
            ? (LayoutPass.Min(item, axis), LayoutPass.Preferred(item, axis), LayoutPass.Flexible(item, axis))
            : (own, own, 0);
        return (min, preferred, Expands(axis) ? MathF.Max(1, flexible) : flexible);
    }

    protected override (float, float, float) Needs(int axis)
    {
        float min = 0,
            preferred = 0,
            flexible = 0;
        foreach (var item in Items)
        {
            var needs = NeedsOf(item, axis);
            if (axis == along)
            {
                min = min + needs.min + spacing;
                preferred = preferred + needs.preferred + spacing;
                flexible = flexible + needs.flexible;
            }
            else
            {
                min = MathF.Max(min, needs.min);
                preferred = MathF.Max(preferred, needs.preferred);
                flexible = MathF.Max(flexible, needs.flexible);
            }
        }
        var gap = (axis == along && Items.Count > 0 ? -spacing : 0) + TotalPadding(axis);
        return (min + gap, preferred + gap, flexible);
    }

    public override void Arrange(int axis)
    {
        var space = Rect.Size[axis];
        var inner = space - TotalPadding(axis);
        if (axis != along)
        {
            foreach (var item in Items)
            {
                var (min, preferred, flexible) = NeedsOf(item, axis);
                var length = Controls(axis)
                    ? Math.Clamp(inner, min, flexible > 0 ? MathF.Max(min, space) : MathF.Max(min, preferred))
                    : preferred;
                item.Put(axis, StartOffset(axis, length), length);
            }
            return;
        }
        var allMin = Min(axis);
        var all = Preferred(axis);
        var allFlexible = Flexible(axis);
        // Short of space, all shrink from their preferred towards their least size by the same share. Space to spare
        // goes to the flexible ones.
        var share = all > allMin ? Math.Clamp((space - allMin) / (all - allMin), 0, 1) : 1;
        var extra = allFlexible > 0 ? MathF.Max(0, space - all) / allFlexible : 0;
        var position =
            allFlexible > 0 && space > all
                ? StartOffset(axis, inner)
                : StartOffset(axis, MathF.Max(allMin, MathF.Min(all, space)) - TotalPadding(axis));
        // Positions count from below, but columns begin at the top.
        var backwards = axis == 1 != isReversed;
        for (var i = 0; i < Items.Count; i++)
        {
            var item = Items[backwards ? Items.Count - 1 - i : i];
            var (min, preferred, flexible) = NeedsOf(item, axis);
            var length = float.Lerp(min, preferred, share) + flexible * extra;
            if (Controls(axis))
                item.Put(axis, position, length);
            else
                item.Put(axis, position + (length - preferred) * Alignment.Share(axis), preferred);
            position += length + spacing;
        }
    }
}

public class HorizontalGroup() : LinearGroup(0);

public class VerticalGroup() : LinearGroup(1);

public enum GridLimit
{
    Flexible,
    Columns,
    Rows,
}

/// <summary>Arranges its children in rows and columns, all in one size.</summary>
public class GridGroup : LayoutGroup
{
    Vector2 cellSize = new(100),
        spacing;
    GridLimit limit;
    int count = 2;
    bool startsRight,
        startsBelow,
        goesDown;

    public Vector2 CellSize
    {
        get => cellSize;
        set => Change(ref cellSize, value);
    }
    public Vector2 Spacing
    {
        get => spacing;
        set => Change(ref spacing, value);
    }
    public GridLimit Limit
    {
        get => limit;
        set => Change(ref limit, value);
    }

    /// <summary>Number of columns or rows, as <see cref="Limit"/> says.</summary>
    public int Count
    {
        get => count;
        set => Change(ref count, Math.Max(1, value));
    }
    public bool StartsRight
    {
        get => startsRight;
        set => Change(ref startsRight, value);
    }
    public bool StartsBelow
    {
        get => startsBelow;
        set => Change(ref startsBelow, value);
    }

    /// <summary>Fills columns one after the other instead of rows.</summary>
    public bool GoesDown
    {
        get => goesDown;
        set => Change(ref goesDown, value);
    }

    protected (int columns, int rows) Shape(float width)
    {
        var items = Math.Max(1, Items.Count);
        var columns = limit switch
        {
            GridLimit.Columns => Math.Min(count, items),
            GridLimit.Rows => (items + count - 1) / count,
            _ => Math.Clamp((int)((width - TotalPadding(0) + spacing.X + 0.01f) / (cellSize.X + spacing.X)), 1, items),
        };
        var rows = limit == GridLimit.Rows && goesDown ? Math.Min(count, items) : (items + columns - 1) / columns;
        // When columns are filled first, the last ones may stay empty, and then they take no space.
        return (goesDown ? (items + rows - 1) / rows : columns, rows);
    }

    float Length(int axis, int cells) => cells * (cellSize[axis] + spacing[axis]) - spacing[axis];

    protected override (float, float, float) Needs(int axis)
    {
        if (axis == 1)
        {
            var height = Length(1, Shape(Rect.Size.X).rows) + TotalPadding(1);
            return (height, height, -1);
        }
        var most = limit == GridLimit.Flexible ? (int)MathF.Ceiling(MathF.Sqrt(Items.Count)) : Shape(0).columns;
        return (
            Length(0, limit == GridLimit.Flexible ? 1 : most) + TotalPadding(0),
            Length(0, Math.Max(1, most)) + TotalPadding(0),
            -1
        );
    }

    public override void Arrange(int axis)
    {
        var (columns, rows) = Shape(Rect.Size.X);
        var start = StartOffset(axis, Length(axis, axis == 0 ? columns : rows));
        for (var i = 0; i < Items.Count; i++)
        {
            var (column, row) = goesDown ? (i / rows, i % rows) : (i % columns, i / columns);
            if (startsRight)
                column = columns - 1 - column;
            if (!startsBelow)
                row = rows - 1 - row;
            Items[i].Put(axis, start + (axis == 0 ? column : row) * (cellSize[axis] + spacing[axis]), cellSize[axis]);
        }
    }
}
