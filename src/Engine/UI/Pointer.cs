using System.Numerics;
using Engine.Hosting;
using Engine.Input;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Where a finger or the mouse is, in points from the top left, and how far it came since the last event:
/// right and up are positive.</summary>
public readonly record struct PointerEvent(Vector2 Position, Vector2 Delta);

/// <summary>Implemented by behaviours that want to know what a pointer does on their <see cref="ScreenArea"/>. What
/// began there stays there, wherever the pointer goes.</summary>
public interface IPointerTarget
{
    void OnPointerDown(in PointerEvent pointer) { }
    void OnDrag(in PointerEvent pointer) { }
    void OnPointerUp(in PointerEvent pointer) { }

    /// <summary>After <see cref="OnPointerUp"/>, when there was a drag.</summary>
    void OnEndDrag(in PointerEvent pointer) { }
}

/// <summary>The part of the screen that belongs to an object: corners as shares of the screen, from the top
/// left.</summary>
public sealed class ScreenArea : SceneBehaviour
{
    public Vector2 From, To = Vector2.One;

    /// <summary>In points.</summary>
    public (Vector2 from, Vector2 to) Bounds => (From * Stage.Picture.Overlay.Size, To * Stage.Picture.Overlay.Size);

    public bool Contains(Vector2 point) =>
        Bounds is var (from, to) && point.X >= from.X && point.Y >= from.Y && point.X < to.X && point.Y < to.Y;
}

/// <summary>Tells screen areas what the mouse does, as a finger would; of several under it, the last in the
/// scene.</summary>
public sealed class PointerRouter : SceneBehaviour
{
    ScreenArea? held;
    Vector2 last;
    bool hasDragged;

    public InputDevices? Devices;

    protected internal override void OnFrame(in FrameTime time)
    {
        if (Devices is not { } devices) return;
        var pointer = new PointerEvent(devices.MousePosition, (devices.MousePosition - last) * new Vector2(1, -1));
        last = devices.MousePosition;
        if (devices.WasPressed(MouseButton.Left))
        {
            held = Find(Stage.Objects, last);
            hasDragged = false;
            foreach (var target in Targets()) target.OnPointerDown(pointer);
        }
        else if (held != null && pointer.Delta != default)
        {
            hasDragged = true;
            foreach (var target in Targets()) target.OnDrag(pointer);
        }
        if (held == null || devices.IsDown(MouseButton.Left)) return;
        foreach (var target in Targets())
        {
            target.OnPointerUp(pointer);
            if (hasDragged) target.OnEndDrag(pointer);
        }
        held = null;
    }

    IEnumerable<IPointerTarget> Targets() =>
        held is { IsRunning: true } ? held.Object.Behaviours.OfType<IPointerTarget>() : [];

    static ScreenArea? Find(IReadOnlyList<SceneObject> objects, Vector2 point)
    {
        for (var i = objects.Count - 1; i >= 0; i--)
        {
            if (Find(objects[i].Children, point) is { } inner) return inner;
            if (objects[i].Get<ScreenArea>() is { IsRunning: true } area && area.Contains(point)) return area;
        }
        return null;
    }
}
