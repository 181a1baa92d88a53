/*
 * Moves a content rectangle within a view by drag, wheel, inertia or a given position. The pointer
 * handlers and Glide compute a change of the anchored position, CalculateOffset tells what would
 * bring the content back over the view, and Move applies the result on the enabled axes. In each
 * late frame the scrollbars are fitted first, then the content glides or the speed of the drag is
 * measured. Only if position or bounds then differ from _reported are the scrollbars updated and
 * the event raised.
 */
using Engine.Input;
using Engine.Reactive;

namespace Kestro.UI;

/// <summary>Behaviour of the content at its ends. With Quib2 it stops there, and never moves by itself.</summary>
public enum MovementType
{
    Unrestricted,
    Elastic,
    Clamped,
    Quib2,
}

/// <summary>Configurable scroll view. The game's lists use the simpler <see cref="ScrollRect"/> of the
/// engine.</summary>
public partial class QuibScrollRect : SceneBehaviour, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    readonly ReactiveEvent<Vector2> _onValueChanged = new();
    /// <summary>
    /// Both are captured when a drag begins: the pointer in the space of the view, and the
    /// content's anchored position.
    /// </summary>
    Vector2 _pointerStart,
        _contentStart;
    (Vector2 Position, Rect Content, Rect View) _reported;
    bool _dragging;

    public RectTransform Content { get; set; } = null!;

    /// <summary>Visible area; by default the rectangle of this object.</summary>
    public RectTransform? Viewport { get; set; }
    public bool Horizontal { get; set; } = true;
    public bool Vertical { get; set; } = true;
    public bool Inertia { get; set; } = true;
    public bool EnableDragging { get; set; } = true;
    public MovementType MovementType { get; set; } = MovementType.Elastic;

    /// <summary>Approximate seconds in which content returns from beyond its end.</summary>
    public float Elasticity { get; set; } = 0.1f;

    /// <summary>Share of the speed that remains after a second.</summary>
    public float DecelerationRate { get; set; } = 0.135f;
    public float ScrollSensitivity { get; set; } = 1;

    /// <summary>Factor between the movement of the pointer and that of the content.</summary>
    public float ScrollFactor { get; set; } = 1;
    public Vector2 Velocity { get; set; }

    /// <summary>Reports the normalised position whenever something has moved or changed its size.</summary>
    public IObservable<Vector2> OnValueChanged => _onValueChanged;
    public RectTransform ViewRect => Viewport ?? Object.GetOrAdd<RectTransform>();

    /// <summary>Position from 0 to 1; 0 shows the left or lower end.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(NormalizedAlong(0), NormalizedAlong(1));
        set
        {
            SetNormalizedPosition(value.X, 0);
            SetNormalizedPosition(value.Y, 1);
        }
    }

    Vector2 Axes => new(Horizontal ? 1 : 0, Vertical ? 1 : 0);

    /// <summary>Bounds of the content in the space of the view; never smaller than the view.</summary>
    Rect ContentBounds
    {
        get
        {
            Matrix3x2.Invert(ViewRect.Matrix, out var inverse);
            var toView = Content.Matrix * inverse;
            var bounds = Rect.Between(
                Vector2.Transform(Content.Rect.Min, toView),
                Vector2.Transform(Content.Rect.Max, toView)
            );
            // Content of 300 in a view of 400 has an excess of 100, which lies wholly after it at
            // pivot 0 and half on each side at pivot 0.5. Small content thus has a resting place,
            // and nothing of it counts as hidden.
            var excess = Vector2.Max(Vector2.Zero, ViewRect.Size - bounds.Size);
            return new Rect(bounds.Min - excess * Content.Pivot, bounds.Size + excess);
        }
    }

    public void StopMovement() => Velocity = Vector2.Zero;

    public void SetNormalizedPosition(float value, int axis)
    {
        var content = ContentBounds;
        var change = Vector2.Zero;
        // Finds the shift that puts the start of the content at the wanted place. With a view of
        // 400 starting at 0 and content of 1000, a value of 0.5 puts that start at -300. Unlike
        // Move, this also works on an axis that is switched off.
        change[axis] = ViewRect.Rect.Min[axis] - value * (content.Size[axis] - ViewRect.Size[axis]) - content.Min[axis];
        if (MathF.Abs(change[axis]) <= 0.01f)
            return;
        Content.AnchoredPosition += change;
        // Only the speed along the axis that was set is cleared.
        Velocity *= axis == 0 ? Vector2.UnitY : Vector2.UnitX;
    }

    public virtual void OnPotentialDrag(PointerData pointer)
    {
        if (pointer.Button == MouseButton.Left)
            StopMovement();
    }

    public virtual void OnBeginDrag(PointerData pointer)
    {
        if (pointer.Button != MouseButton.Left || !EnableDragging)
            return;
        ViewRect.ScreenToLocal(pointer.Position, out _pointerStart);
        _contentStart = Content.AnchoredPosition;
        _dragging = true;
    }

    public virtual void OnDrag(PointerData pointer)
    {
        if (
            !_dragging
            || !EnableDragging
            || pointer.Button != MouseButton.Left
            || !ViewRect.ScreenToLocal(pointer.Position, out var point)
        )
            return;
        // The target is derived from the start of the drag, not from the last event, so limits
        // applied on the way do not add up to a drift from the pointer.
        var change = _contentStart + (point - _pointerStart) * ScrollFactor - Content.AnchoredPosition;
        var offset = CalculateOffset(change);
        // Beyond an end the content follows ever less. In a view of 400, a pull of 200 too far
        // shows as 110 / (110 / 400 + 1), about 86, and the excess stays below the size of the
        // view. Other movement types get no stretch.
        var stretch =
            MovementType == MovementType.Elastic
                ? offset * 0.55f / (Vector2.Abs(offset) * 0.55f / ViewRect.Size + Vector2.One)
                : Vector2.Zero;
        Move(change + offset - stretch);
    }

    public virtual void OnEndDrag(PointerData pointer) => _dragging &= pointer.Button != MouseButton.Left;

    public virtual void OnScroll(PointerData pointer)
    {
        var turn = pointer.Scroll with { Y = -pointer.Scroll.Y };
        // With one axis enabled, the stronger wheel direction drives it, so a vertical wheel also
        // scrolls a horizontal list. Move drops the other component.
        if (Horizontal != Vertical)
            turn = new Vector2(MathF.MaxMagnitude(turn.X, turn.Y));
        var change = turn * ScrollSensitivity;
        Move(MovementType == MovementType.Clamped ? change + CalculateOffset(change) : change);
    }

    protected override void OnLateFrame(in FrameTime time)
    {
        var delta = time.UnscaledDelta;
        FitScrollbars();
        // During a drag the speed approaches the measured one by delta * 10, a sixth of the way in
        // a frame of 1/60 second, so a single uneven frame does not decide the speed at release. A
        // delta of 0 is skipped because it is a divisor.
        if (!_dragging && MovementType != MovementType.Quib2)
            Glide(delta);
        else if (_dragging && Inertia && delta > 0)
            Velocity = Vector2.Lerp(
                Velocity,
                (Content.AnchoredPosition - _reported.Position) / delta,
                MathF.Min(1, delta * 10)
            );

        var current = (Content.AnchoredPosition, ContentBounds, ViewRect.Rect);
        if (current == _reported)
            return;
        // Stored before the event, so that a move made by a subscriber is noticed in the next
        // frame.
        _reported = current;
        UpdateScrollbars();
        _onValueChanged.Raise(NormalizedPosition);
    }

    protected override void OnDisabled()
    {
        _dragging = false;
        StopMovement();
    }

    void Move(Vector2 change) => Content.AnchoredPosition += change * Axes;

    float NormalizedAlong(int axis)
    {
        var passed = ViewRect.Rect.Min[axis] - ContentBounds.Min[axis];
        var hidden = ContentBounds.Size[axis] - ViewRect.Size[axis];
        // When nothing is hidden there is no range to divide by, so the result is just one end or
        // the other.
        return hidden > 0.01f ? passed / hidden
            : passed > 0.01f ? 1
            : 0;
    }

    /// <summary>Returns the offset that moves the content back over the whole view after a change of its
    /// position.</summary>
    Vector2 CalculateOffset(Vector2 change)
    {
        if (MovementType == MovementType.Unrestricted)
            return Vector2.Zero;
        var content = ContentBounds;
        var view = ViewRect.Rect;
        // A gap of 50 at the start yields -50, a gap at the far end a positive value. As the
        // bounds are at least as large as the view, the two do not occur together.
        return (
                Vector2.Min(Vector2.Zero, view.Min - content.Min - change)
                + Vector2.Max(Vector2.Zero, view.Max - content.Max - change)
            ) * Axes;
    }

    void Glide(float delta)
    {
        var offset = CalculateOffset(Vector2.Zero);
        var speed = Velocity;
        var change = Vector2.Zero;
        for (var axis = 0; axis < 2; axis++)
        {
            if (MovementType == MovementType.Elastic && MathF.Abs(offset[axis]) > 0.01f)
            {
                // A critically damped spring.
                var stiffness = 2 / MathF.Max(0.0001f, Elasticity);
                var fade = MathF.Exp(-stiffness * delta);
                // The displacement from the end is -offset. With Elasticity 0.1, an offset of 100,
                // no speed and a delta of 0.05, stiffness is 20, push is -100 and fade is 0.37, so
                // the content returns by about 26. The exact solution keeps the motion independent
                // of the frame rate.
                var push = (speed[axis] - stiffness * offset[axis]) * delta;
                change[axis] = offset[axis] + (push - offset[axis]) * fade;
                speed[axis] = (speed[axis] - stiffness * push) * fade;
                continue;
            }
            // The power makes the loss depend on time, not on the number of frames: at 0.135 a
            // speed of 1000 falls to 135 in a second. Speeds below 1 become 0, as the decay alone
            // would not end.
            var slowed = Inertia ? speed[axis] * MathF.Pow(DecelerationRate, delta) : 0;
            speed[axis] = MathF.Abs(slowed) < 1 ? 0 : slowed;
            change[axis] = speed[axis] * delta;
        }
        Velocity = speed;
        Move(MovementType == MovementType.Clamped ? change + CalculateOffset(change) : change);
    }
}
