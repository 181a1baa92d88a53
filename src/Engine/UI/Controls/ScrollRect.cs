using System.Numerics;
using System.Reactive;
using Engine.Hosting;
using Engine.Reactive;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Scrolls content that is larger than its viewport. Let go, the content glides on; dragged beyond its ends,
/// it follows less and springs back.</summary>
public class ScrollRect : SceneBehaviour, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    const float Friction = 4.5f,
        Return = 14,
        WheelPoints = 90;

    readonly ReactiveEvent<Unit> scrolled = new();
    Vector2 speed,
        lastOffset = new(float.NaN),
        goal;
    Vector2 lastHidden;
    PointerData? holder;
    bool isGliding;

    public RectTransform Content { get; set; } = null!;

    /// <summary>The rectangle that the content is seen through; the object's own one when null.</summary>
    public RectTransform? Viewport { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;
    public Scrollbar? HorizontalBar { get; set; }
    public Scrollbar? VerticalBar { get; set; }
    public IObservable<Unit> Scrolled => scrolled;

    public RectTransform View => Viewport ?? Object.Get<RectTransform>()!;

    /// <summary>How much larger the content is than the viewport.</summary>
    public Vector2 Hidden => Vector2.Max(Vector2.Zero, Content.Size - View.Size);

    /// <summary>The scroll position as a share: 0 is left and below, 1 right and above.</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            var hidden = Hidden;
            var offset = Offset;
            return new Vector2(hidden.X > 0 ? offset.X / hidden.X : 0, hidden.Y > 0 ? 1 - offset.Y / hidden.Y : 1);
        }
        set => JumpTo(new Vector2(value.X, 1 - value.Y) * Hidden);
    }

    /// <summary>Scrolls to an <see cref="Offset"/> at once, and ends any movement.</summary>
    public void JumpTo(Vector2 offset)
    {
        Offset = offset;
        speed = default;
        isGliding = false;
    }

    /// <summary>Distance in points from the content's upper left corner to the viewport's; right and down are
    /// positive.</summary>
    public Vector2 Offset
    {
        get
        {
            var content = Content.Rect;
            var view = View.Rect;
            var position = Content.LocalPosition;
            return new Vector2(view.Min.X - position.X - content.Min.X, position.Y + content.Max.Y - view.Max.Y);
        }
        set
        {
            var change = value - Offset;
            if (change != default)
                Content.AnchoredPosition += new Vector2(-change.X, change.Y);
        }
    }

    Vector2 Axes => new(Horizontal ? 1 : 0, Vertical ? 1 : 0);

    public void OnPotentialDrag(PointerData pointer)
    {
        speed = default;
        isGliding = false;
    }

    public void OnBeginDrag(PointerData pointer) => holder ??= pointer;

    public void OnEndDrag(PointerData pointer) => holder = holder == pointer ? null : holder;

    // Something switched off in the middle of a drag is never told of its end.
    protected internal override void OnDisabled() => holder = null;

    public void OnDrag(PointerData pointer)
    {
        if (holder != pointer || View.Canvas is not { } canvas)
            return;
        var moved = pointer.Delta / canvas.ScaleFactor * new Vector2(-1, 1) * Axes;
        // Beyond its ends the content follows less than half the movement.
        var beyond = Offset - Vector2.Clamp(Offset, default, Hidden);
        Offset += moved * new Vector2(beyond.X == 0 ? 1 : 0.45f, beyond.Y == 0 ? 1 : 0.45f);
        speed = Vector2.Lerp(speed, moved * 60, 0.4f);
    }

    public void OnScroll(PointerData pointer)
    {
        var turn = pointer.Scroll with { Y = -pointer.Scroll.Y };
        if (!Vertical && turn.X == 0)
            turn = new Vector2(turn.Y, 0);
        Glide((isGliding ? goal : Offset) + turn * WheelPoints * Axes);
    }

    /// <summary>Scrolls smoothly to an <see cref="Offset"/>, or as near as the content reaches.</summary>
    public void Glide(Vector2 offset)
    {
        goal = Vector2.Clamp(offset, default, Hidden);
        isGliding = true;
        speed = default;
    }

    /// <summary>Brings a part of the content into view.</summary>
    public void Show(RectTransform part)
    {
        const float margin = 16;
        if (!Matrix3x2.Invert(View.Matrix, out var inverse))
            return;
        var box = CanvasPainter.Bounds(part.Rect, part.Matrix * inverse).Shrink(-margin);
        var view = View.Rect;
        var change = Vector2.Min(default, box.Min - view.Min) + Vector2.Max(default, box.Max - view.Max);
        if (change != default)
            Glide(Offset + change * new Vector2(1, -1) * Axes);
    }

    protected internal override void OnLateFrame(in FrameTime time)
    {
        var delta = time.UnscaledDelta;
        if (isGliding)
        {
            Offset = Vector2.Lerp(Offset, goal, 1 - MathF.Exp(-Return * delta));
            if (Vector2.Distance(Offset, goal) < 0.3f)
            {
                Offset = goal;
                isGliding = false;
            }
        }
        else if (holder == null)
        {
            var now = Offset;
            var inside = Vector2.Clamp(now, default, Hidden);
            if (speed != default)
            {
                now += speed * delta;
                speed *= MathF.Exp(-(now == inside ? Friction : Friction * 4) * delta);
                if (speed.Length() < 4)
                    speed = default;
            }
            else if (Vector2.Distance(now, inside) < 0.3f)
                now = inside;
            else
                now = Vector2.Lerp(now, inside, 1 - MathF.Exp(-Return * delta));
            Offset = now;
        }
        if (Offset == lastOffset && Hidden == lastHidden)
            return;
        lastOffset = Offset;
        lastHidden = Hidden;
        HorizontalBar?.Follow(this, 0);
        VerticalBar?.Follow(this, 1);
        scrolled.Raise(Unit.Default);
    }

    protected internal override void OnCopied()
    {
        lastOffset = new Vector2(float.NaN);
        holder = null;
    }
}
