namespace Pexa.Meta.Presenters.Common;

/// <summary>A grid whose last line is aligned by itself when it isn't full.</summary>
public sealed class GridLayoutGroupCentered : GridGroup
{
    public override void Arrange(int axis)
    {
        base.Arrange(axis);
        if (axis != (GoesDown ? 1 : 0) || Items.Count == 0)
            return;
        var (columns, rows) = Shape(Rect.Size.X);
        var line = GoesDown ? rows : columns;
        var countInLast = (Items.Count - 1) % line + 1;
        var startsHigh = GoesDown ? !StartsBelow : StartsRight;

        // The base class has placed the last line as if it were full. It is moved by its alignment's share of the room
        // that the missing cells leave.
        var shift = Vector2.Zero;
        shift[axis] =
            (line - countInLast) * (CellSize[axis] + Spacing[axis]) * (Alignment.Share(axis) - (startsHigh ? 1 : 0));
        for (var i = Items.Count - countInLast; i < Items.Count; i++)
            Items[i].AnchoredPosition += shift;
    }
}
