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
    public Vector2 From,
        To = Vector2.One;

    /// <summary>In points.</summary>
    public (Vector2 from, Vector2 to) Bounds => (From * Stage.Picture.Overlay.Size, To * Stage.Picture.Overlay.Size);

    public bool Contains(Vector2 point) =>
        Bounds is var (from, to) && point.X >= from.X && point.Y >= from.Y && point.X < to.X && point.Y < to.Y;
}

/// <summary>Tells screen areas what the mouse and each finger do; of several under one, the last in the scene. An area is held by
/// one of them at a time.</summary>
public sealed class PointerRouter : SceneBehaviour
{
    struct Hold
    {
        public ScreenArea? Area;
        public Vector2 Last;
        public bool HasDragged;
    }

    /// <summary>The fingers, and last the mouse.</summary>
    readonly Hold[] holds = new Hold[InputDevices.MaxFingers + 1];

    public InputDevices? Devices;

    protected internal override void OnFrame(in FrameTime time)
    {
        if (Devices is not { } devices)
            return;
        for (var i = 0; i < devices.Fingers.Length; i++)
            Follow(ref holds[i], devices.Fingers[i].Position, devices.Fingers[i].WasPressed, devices.Fingers[i].IsDown);
        Follow(
            ref holds[^1],
            devices.MousePosition,
            devices.WasPressed(MouseButton.Left),
            devices.IsDown(MouseButton.Left)
        );
    }

    void Follow(ref Hold hold, Vector2 position, bool wasPressed, bool isDown)
    {
        var pointer = new PointerEvent(position, wasPressed ? default : (position - hold.Last) * new Vector2(1, -1));
        hold.Last = position;
        if (wasPressed)
        {
            hold.Area = null;
            hold.HasDragged = false;
            hold.Area = IfFree(Find(Stage.Objects, position));
            foreach (var target in Targets(hold.Area))
                target.OnPointerDown(pointer);
        }
        else if (hold.Area != null && pointer.Delta != default)
        {
            hold.HasDragged = true;
            foreach (var target in Targets(hold.Area))
                target.OnDrag(pointer);
        }
        if (hold.Area == null || isDown)
            return;
        foreach (var target in Targets(hold.Area))
        {
            target.OnPointerUp(pointer);
            if (hold.HasDragged)
                target.OnEndDrag(pointer);
        }
        hold.Area = null;
    }

    ScreenArea? IfFree(ScreenArea? area) => Array.Exists(holds, hold => hold.Area == area) ? null : area;

    static IEnumerable<IPointerTarget> Targets(ScreenArea? area) =>
        area is { IsRunning: true } ? area.Object.Behaviours.OfType<IPointerTarget>() : [];

    static ScreenArea? Find(IReadOnlyList<SceneObject> objects, Vector2 point)
    {
        for (var i = objects.Count - 1; i >= 0; i--)
        {
            if (Find(objects[i].Children, point) is { } inner)
                return inner;
            if (objects[i].Get<ScreenArea>() is { IsRunning: true } area && area.Contains(point))
                return area;
        }
        return null;
    }
}
