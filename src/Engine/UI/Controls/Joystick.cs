using System.Numerics;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>A joystick on the screen. The first finger that comes down on its object moves the handle.</summary>
public class Joystick : SceneBehaviour, IPointerDown, IDrag, IPointerUp
{
    PointerData? holder;

    /// <summary>The ring around the handle: its rim is as far as the handle goes.</summary>
    public RectTransform Base { get; set; } = null!;
    public RectTransform Handle { get; set; } = null!;

    /// <summary>How far the handle is drawn from the middle at full push, as a share of the distance to the
    /// rim.</summary>
    public float HandleRange { get; set; } = 1;

    /// <summary>Pushes shorter than this share of the distance to the rim count as none.</summary>
    public float DeadZone { get; set; } = 0.08f;

    /// <summary>Direction and strength of the push. Its length is at most 1; right and up are positive.</summary>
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
        var push = offset / (Base.Size / 2);
        var length = push.Length();
        Push(length <= DeadZone ? Vector2.Zero : push / Math.Max(1, length));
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

/// <summary>A joystick that jumps to where the finger comes down, and returns when the finger is lifted.</summary>
public class FloatingJoystick : Joystick
{
    Vector2 rest;

    /// <summary>When true, the joystick stays where it is.</summary>
    public bool IsStatic { get; set; }

    protected override void OnGrabbed(Vector2 screen)
    {
        rest = Base.AnchoredPosition;
        if (!IsStatic && Base.Parent!.ScreenToLocal(screen, out var position))
            Base.LocalPosition = position;
    }

    protected override void OnReleased() => Base.AnchoredPosition = rest;
}
