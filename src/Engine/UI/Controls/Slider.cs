/*
 * Turns presses, drags and directional moves into a value between Min and Max, and shows it
 * through the anchors of Fill and Handle. Pointer input passes through SetFromPointer and Share,
 * directional input through OnMove, and both end in the Value setter. That setter snaps and
 * clamps, and only if the result differs does it call Follow and raise Changed.
 */
using System.Numerics;
using System.Reactive;
using Engine.Reactive;

namespace Engine.UI;

/// <summary>A control that chooses a value along a track.</summary>
public class Slider : Selectable, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IMove
{
    readonly ReactiveEvent<float> changed = new();
    readonly ReactiveEvent<Unit> began = new(),
        ended = new();
    float min,
        max = 1,
        value;

    public float Min
    {
        get => min;
        set
        {
            min = value;
            Follow();
        }
    }
    public float Max
    {
        get => max;
        set
        {
            max = value;
            Follow();
        }
    }

    /// <summary>The value is a multiple of this above <see cref="Min"/>, and keys move it by as much. 0 allows any
    /// value.</summary>
    public float Step { get; set; }
    public bool IsVertical { get; set; }
    public RectTransform? Fill { get; set; }
    public RectTransform? Handle { get; set; }

    public IObservable<float> Changed => changed;
    public IObservable<Unit> DragBegan => began;
    public IObservable<Unit> DragEnded => ended;

    public float Value
    {
        get => value;
        set
        {
            // Snapping counts from Min: with Min 1, Max 5 and Step 0.5, 2.3 is 2.6 steps up,
            // rounds to 3 and gives 2.5. Math.Clamp throws if its bounds are reversed, so a Max
            // below Min counts as Min.
            value = Math.Clamp(
                Step > 0 ? min + MathF.Round((value - min) / Step) * Step : value,
                min,
                MathF.Max(min, max)
            );
            if (this.value == value)
                return;
            this.value = value;
            Follow();
            changed.Raise(value);
        }
    }

    public float Share
    {
        // An empty range gives 0 instead of a division by zero.
        get => max > min ? (value - min) / (max - min) : 0;
        set => Value = min + (max - min) * value;
    }

    bool Follow()
    {
        var axis = IsVertical ? 1 : 0;
        if (Fill != null)
            Fill.AnchorMax = With(Fill.AnchorMax, axis, Share);
        if (Handle == null)
            return true;
        Handle.AnchorMin = With(Handle.AnchorMin, axis, Share);
        Handle.AnchorMax = With(Handle.AnchorMax, axis, Share);
        return true;
    }

    static Vector2 With(Vector2 vector, int axis, float value)
    {
        vector[axis] = value;
        return vector;
    }

    void SetFromPointer(PointerData pointer)
    {
        // The handle moves along its parent, which may be shorter than the track.
        var track = Handle?.Parent ?? Fill?.Parent ?? Rect;
        var axis = IsVertical ? 1 : 0;
        // On a track from -100 to 100, a point at 50 gives 150 / 200 = 0.75. The divisor is at
        // least 1, so a collapsed track cannot divide by zero.
        if (IsInteractable && track.ScreenToLocal(pointer.Position, out var point))
            Share = Math.Clamp((point[axis] - track.Rect.Min[axis]) / MathF.Max(1, track.Size[axis]), 0, 1);
    }

    public void OnPotentialDrag(PointerData pointer) => SetFromPointer(pointer);

    public void OnBeginDrag(PointerData pointer) => began.Raise(Unit.Default);

    public void OnDrag(PointerData pointer) => SetFromPointer(pointer);

    public void OnEndDrag(PointerData pointer) => ended.Raise(Unit.Default);

    /// <summary>
    /// False lets Focus.Move look for another control. A move along the track returns true even at
    /// the end of the range, which keeps the focus here.
    /// </summary>
    public bool OnMove(Vector2 direction)
    {
        var along = IsVertical ? direction.Y : direction.X;
        if (along == 0)
            return false;
        Value += along * (Step > 0 ? Step : (max - min) / 10);
        return true;
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        // Assigning Fill or Handle does not place them, so they are placed here.
        Follow();
    }
}
