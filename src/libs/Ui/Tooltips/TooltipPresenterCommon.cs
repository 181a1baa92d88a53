/*
 * Places a tooltip beside its parent and aims the arrow at it, while subclasses supply the
 * components and animations. SetCanvas must be called before Init, which runs the whole setup.
 * MoveBeside converts the bounds to points of that canvas, lets GetAlignment choose the side,
 * keeps the tooltip inside the margins and then has MoveArrow follow the result. Positions are
 * changed by differences, so bounds are measured again after each move that later steps depend on.
 */
namespace Kestro.UI.Base;

/// <summary>Tooltip that is shown next to its parent, within the screen, and points at it.</summary>
public abstract class TooltipPresenterCommon<T> : SceneBehaviour
    where T : TooltipDataCommon
{
    Canvas? _canvas;

    /// <summary>Arrow of the tooltip. Without rotation it points down.</summary>
    public RectTransform? Arrow { get; set; }
    public Graphic? ArrowGraph { get; set; }
    public Graphic? Bg { get; set; }

    /// <summary>Smallest distance between the arrow and the corners, in units of tooltips.</summary>
    public float MinPadding { get; set; } = 0.7f;

    /// <summary>Divisors of the canvas size that give the margins at its edges.</summary>
    public Vector2 EdgeOffset { get; set; }
    public bool HideArrowWithWrongDirection { get; set; }

    protected T Data { get; private set; } = null!;
    protected RectTransform Rect => Object.GetOrAdd<RectTransform>();

    /// <summary>Side of the parent on which the tooltip is shown.</summary>
    protected TooltipAlignment Side { get; private set; } = TooltipAlignment.Vertical;

    public void SetCanvas(Canvas canvas) => _canvas = canvas;

    /// <summary>
    /// Data is stored first because the later steps read it. InitComponents comes next, so that a
    /// subclass can assign the arrow and graphics there before they are hidden, placed or tinted.
    /// </summary>
    public void Init(T data)
    {
        Data = data;
        InitComponents();
        HideArrow(false);
        SetTooltipPosition();
        InitAnimation();
        TintHint();
    }

    /// <summary>
    /// Only hides: once the arrow is inactive, no call of this method shows it again.
    /// </summary>
    public void HideArrow(bool forceHide)
    {
        if (forceHide || !Data.showArrow)
            Arrow?.Object.Active = false;
    }

    public void TintHint()
    {
        if (Data.color is not { } color)
            return;
        Bg?.Color = color;
        ArrowGraph?.Color = color;
    }

    public abstract void Close(Action? callback);
    protected abstract void InitAnimation();
    protected abstract void InitComponents();

    protected virtual void SetTooltipPosition()
    {
        if (Data.parent == null)
            Rect.AnchoredPosition = Vector2.Zero;
        else if (Data.parent.Get<RectTransform>() is not { } parent)
            Log.Error("RectTransform not found.");
        else if (_canvas == null)
            Log.Error("_canvas is null.");
        else
            MoveBeside(BoundsOf(parent));
    }

    void MoveBeside(Rect parent)
    {
        var safe = _canvas!.UI.SafeArea;
        var area = Engine.UI.Rect.Between(OnCanvas(safe.Min), OnCanvas(safe.Max));
        // Both parts of EdgeOffset must be set to nonzero values before this. For example, a
        // canvas of 1920 x 1080 with divisors (20, 10) gets margins of 96 and 108 points.
        var margin = _canvas.Root.Rect.Size / EdgeOffset;
        area = area.Shrink(new Vector4(margin, margin.X, margin.Y));
        var bounds = BoundsOf(Rect);
        var gap = Data.offset * TooltipDataCommon.Unit;
        Side = GetAlignment(parent, bounds.Size + new Vector2(gap), area);

        // Distance between the two centers on each axis; the side's unit vector then picks one. A
        // parent 100 wide, a tooltip 200 wide and an offset of 0.5 give 150 + 18 = 168 points.
        var distance = (parent.Size + bounds.Size) / 2 + new Vector2(gap);
        var center =
            parent.Center
            + distance
                * Side switch
                {
                    TooltipAlignment.Left => -Vector2.UnitX,
                    TooltipAlignment.Right => Vector2.UnitX,
                    TooltipAlignment.Top => Vector2.UnitY,
                    _ => -Vector2.UnitY,
                };
        // The lower limit is applied last, so a tooltip larger than the area keeps to its left and
        // bottom edges. The shift can also push the tooltip over its parent, which MoveArrow
        // checks.
        center = Vector2.Max(Vector2.Min(center, area.Max - bounds.Size / 2), area.Min + bounds.Size / 2);
        MoveBy(Rect, center - bounds.Center);
        if (Arrow != null && Data.showArrow)
            MoveArrow(Arrow, parent, BoundsOf(Rect));
    }

    /// <summary>
    /// Resolves Horizontal and Vertical to a real side; a fixed side is returned even if it lacks
    /// space. Beside the parent, the side towards the middle of the area is tried first; upright,
    /// the top is. With an area from 0 to 1000, a parent from 100 to 200 and 218 needed, 418 is
    /// below 1000, so Right is chosen. If neither side of the requested axis fits, the other axis
    /// is used.
    /// </summary>
    TooltipAlignment GetAlignment(Rect parent, Vector2 needed, Rect area)
    {
        var fitsLeft = parent.Min.X - needed.X > area.Min.X;
        var fitsRight = parent.Max.X + needed.X < area.Max.X;
        var fitsAbove = parent.Max.Y + needed.Y < area.Max.Y;
        var fitsBelow = parent.Min.Y - needed.Y > area.Min.Y;
        var goesRight = parent.Center.X < area.Center.X ? fitsRight : !fitsLeft;
        var beside = goesRight ? TooltipAlignment.Right : TooltipAlignment.Left;
        var upright = fitsAbove ? TooltipAlignment.Top : TooltipAlignment.Bottom;
        return Data.tooltipAlignment switch
        {
            TooltipAlignment.Horizontal => fitsLeft || fitsRight ? beside : upright,
            TooltipAlignment.Vertical => fitsAbove || fitsBelow ? upright : beside,
            var side => side,
        };
    }

    void MoveArrow(RectTransform arrow, Rect parent, Rect own)
    {
        // Picks the tooltip's edge that faces the parent and turns the arrow outwards from it. The
        // direction is wrong if that edge has been pushed past the far side of the parent.
        var (angle, edge, isWrongDirection) = Side switch
        {
            TooltipAlignment.Left => (90, own.Max.X, parent.Max.X < own.Max.X),
            TooltipAlignment.Right => (-90, own.Min.X, own.Min.X < parent.Min.X),
            TooltipAlignment.Top => (0, own.Min.Y, own.Min.Y < parent.Min.Y),
            _ => (180, own.Max.Y, own.Max.Y > parent.Max.Y),
        };
        arrow.Rotation = new Vector3(0, 0, angle);
        // Index of the axis on which the arrow slides along the edge: 1 is Y, 0 is X.
        var along = Side is TooltipAlignment.Left or TooltipAlignment.Right ? 1 : 0;
        // Measured after the rotation, which can swap the arrow's width and height. An arrow of 20
        // gives 20 + 0.7 * 36 = 45.2; a tooltip of 60 caps that at 30, so the limits below can't
        // cross and the arrow sits in the middle.
        var padding = MathF.Min(BoundsOf(arrow).Size[along] + MinPadding * TooltipDataCommon.Unit, own.Size[along] / 2);
        var position = new Vector2(edge);
        position[along] = MathF.Min(
            MathF.Max(parent.Center[along], own.Min[along] + padding),
            own.Max[along] - padding
        );
        // True if the padding kept the arrow from standing level with the parent's center, with
        // half a point of tolerance.
        var missesParent = MathF.Abs(position[along] - parent.Center[along]) > 0.5f;
        if (HideArrowWithWrongDirection && (isWrongDirection || missesParent))
            HideArrow(true);
        else
            MoveBy(arrow, position - OnCanvas(arrow.Canvas!.ToScreen(arrow.Matrix.Translation)));
    }

    /// <summary>
    /// AnchoredPosition is in the parent's scaled units, so 30 canvas points under a total scale of
    /// 1.5 become 20.
    /// </summary>
    static void MoveBy(RectTransform rect, Vector2 points) => rect.AnchoredPosition += points / rect.Parent!.TotalScale;

    Vector2 OnCanvas(Vector2 screen)
    {
        _canvas!.Root.FromScreen(screen, out var point);
        return point;
    }

    /// <summary>Returns the bounds on this canvas. They are converted through screen coordinates, because the element
    /// may be on another canvas.</summary>
    Rect BoundsOf(RectTransform rect)
    {
        var screen = QuorlRectTransformUtility.RectTransformToScreenSpace(rect);
        return Engine.UI.Rect.Between(OnCanvas(screen.Min), OnCanvas(screen.Max));
    }
}
