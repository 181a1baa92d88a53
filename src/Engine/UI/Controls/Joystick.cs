using System.Numerics;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>A stick on the screen: the first finger that comes down on its object pushes the handle about.</summary>
public class Joystick : SceneBehaviour, IPointerDown, IDrag, IPointerUp
{
    PointerData? holder;

    /// <summary>The handle goes as far as its rim.</summary>
    public RectTransform Base { get; set; } = null!;
    public RectTransform Handle { get; set; } = null!;

    /// <summary>The share of the way to the rim that the handle is shown to go.</summary>
    public float HandleRange { get; set; } = 1;

    /// <summary>The share of the way that moves nothing.</summary>
    public float DeadZone { get; set; } = 0.08f;

    /// <summary>Up to 1 long; right and up are positive.</summary>
    public Vector2 Direction { get; private set; }

    public void OnPointerDown(PointerData pointer)
    {
        if (holder != null)
            return;
        holder = pointer;
        OnGrabbed(pointer.Position);
        OnDrag(pointer);
    }

    public void OnDrag(PointerData pointer)
    {
        if (pointer != holder || !Base.ScreenToLocal(pointer.Position, out var offset))
            return;
        var way = offset / (Base.Size / 2);
        var length = way.Length();
        Push(length <= DeadZone ? Vector2.Zero : way / Math.Max(1, length));
    }

    public void OnPointerUp(PointerData pointer)
    {
        if (pointer == holder)
            Release();
    }

    protected virtual void OnGrabbed(Vector2 screen) { }

    protected virtual void OnReleased() { }

    protected internal override void OnDisabled()
    {
        if (holder != null)
            Release();
    }

    void Release()
    {
        holder = null;
        Push(Vector2.Zero);
        OnReleased();
    }

    void Push(Vector2 direction)
    {
        Direction = direction;
        Handle.AnchoredPosition = direction * HandleRange * Base.Size / 2;
    }
}

/// <summary>One that jumps to where the finger comes down, and back when that is lifted.</summary>
public class FloatingJoystick : Joystick
{
    Vector2 rest;

    /// <summary>It stays where it is.</summary>
    public bool IsStatic { get; set; }

    protected override void OnGrabbed(Vector2 screen)
    {
        rest = Base.AnchoredPosition;
        if (!IsStatic && Base.Parent!.ScreenToLocal(screen, out var place))
            Base.LocalPosition = place;
    }

    protected override void OnReleased() => Base.AnchoredPosition = rest;
}
