namespace Kestro.UI;

public enum TableViewOrientation
{
    Vertical,
    Horizontal,
}

/// <summary>The scroll view of a <see cref="TableView"/>.</summary>
public sealed class TableViewScroll : QuibScrollRect
{
    public event Action? OnDragBegin,
        OnDragEnd;

    int Axis => Vertical ? 1 : 0;

    /// <summary>Size of the content in the direction of the table.</summary>
    public float Size
    {
        get => Content.Size[Axis];
        set => Content.SetSize(Axis, value);
    }

    /// <summary>Creates the content, if the scroll view is built in code.</summary>
    public void Init() => Content = Stage.Create("Table View Content", Object).Add<NonDrawingGraphic>().Rect;

    public void SetOrientation(TableViewOrientation orientation)
    {
        Vertical = orientation == TableViewOrientation.Vertical;
        Horizontal = !Vertical;
        Content.AnchorMin = Vertical ? Vector2.UnitY : Vector2.Zero;
        Content.AnchorMax = Vertical ? Vector2.One : Vector2.UnitY;
        Content.Pivot = Vertical ? new Vector2(0.5f, 1) : new Vector2(0, 0.5f);
        Content.SizeDelta = Content.AnchoredPosition = Vector2.Zero;
    }

    public void SetNormalizedPosition(float value) => SetNormalizedPosition(value, Axis);

    public override void OnBeginDrag(PointerData pointer)
    {
        base.OnBeginDrag(pointer);
        OnDragBegin?.Invoke();
    }

    public override void OnEndDrag(PointerData pointer)
    {
        base.OnEndDrag(pointer);
        OnDragEnd?.Invoke();
    }
}
