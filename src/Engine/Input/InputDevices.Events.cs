/*
 * Tells listeners what changed by comparing the devices with an earlier state. Keys and mouse
 * buttons are compared with the copies that NextFrame makes; pads, finger positions and on-screen
 * controls have snapshots of their own, which Announce renews. A frame therefore runs NextFrame,
 * then the writes, then Announce.
 */
using System.Numerics;
using Engine.Reactive;

namespace Engine.Input;

/// <summary>Raised when the state of a device has changed since the last frame.</summary>
/// <param name="Movement">For a mouse that was moved: the distance.</param>
public readonly record struct DeviceEvent(InputDevice Device, Vector2? Movement = null);

public readonly record struct DeviceChange(InputDevice Device, bool IsConnected);

public sealed partial class InputDevices
{
    /// <summary>
    /// A record, so that one comparison covers the connection, buttons, sticks and triggers. Its
    /// default stands for a disconnected pad.
    /// </summary>
    readonly record struct PadReading(bool Connected, uint Buttons, Vector2 Left, Vector2 Right, Vector2 Triggers);

    readonly ReactiveEvent<DeviceEvent> events = new();
    readonly ReactiveEvent<DeviceChange> changes = new();
    readonly PadReading[] announcedPads = new PadReading[MaxPads];
    readonly Vector2[] announcedFingers = new Vector2[MaxFingers];
    bool announcedTouchscreen;

    public IObservable<DeviceEvent> Events => events;

    /// <summary>Raised when a device was connected or disconnected.</summary>
    public IObservable<DeviceChange> Changes => changes;

    /// <summary>
    /// Computed while it is enumerated, so it shows the state at that moment. Keyboard and mouse
    /// are listed without a check.
    /// </summary>
    public IEnumerable<InputDevice> Connected
    {
        get
        {
            yield return new InputDevice(InputDeviceKind.Keyboard);
            yield return new InputDevice(InputDeviceKind.Mouse);
            if (HasTouchscreen)
                yield return new InputDevice(InputDeviceKind.Touchscreen);
            for (var i = 0; i < Gamepads.Length; i++)
                if (Gamepads[i].Connected)
                    yield return Pad(i);
        }
    }

    internal InputDevice Pad(int index) => new(InputDeviceKind.Gamepad, index) { Layout = Gamepads[index].Layout };

    /// <summary>Raises <see cref="Changes"/> and <see cref="Events"/>. Whoever writes the state of the devices calls it
    /// once per frame, afterwards.</summary>
    public void Announce()
    {
        for (var i = 0; i < Gamepads.Length; i++)
            AnnouncePad(i);
        AnnounceFingers();
        foreach (var control in onScreen.Values)
        {
            if (control.Announced == control.Value)
                continue;
            // Stored before the event is raised, so the same value isn't announced twice.
            control.Announced = control.Value;
            events.Raise(new DeviceEvent(new InputDevice(InputDeviceKind.OnScreen)));
        }
        // Compares whole sets of keys: a key that is merely held raises nothing.
        if (keys != before)
            events.Raise(new DeviceEvent(new InputDevice(InputDeviceKind.Keyboard)));
        // A new MousePosition alone raises nothing; it takes a button, a movement or the wheel.
        if (mouse != mouseBefore || MouseDelta != default || Scroll != default)
            events.Raise(
                new DeviceEvent(new InputDevice(InputDeviceKind.Mouse), MouseDelta == default ? null : MouseDelta)
            );
    }

    void AnnouncePad(int index)
    {
        var pad = Gamepads[index];
        var told = announcedPads[index];
        // A disconnected pad is recorded as default, whatever its sticks still hold, so it counts
        // as at rest when it returns.
        var now = announcedPads[index] = !pad.Connected
            ? default
            : new PadReading(
                true,
                pad.Buttons,
                pad.LeftStick,
                pad.RightStick,
                new Vector2(pad.LeftTrigger, pad.RightTrigger)
            );
        if (now.Connected != told.Connected)
            changes.Raise(new DeviceChange(Pad(index), now.Connected));
        // Treats the old reading as connected, so that plugging in a pad at rest raises only a
        // change. If a button is already held then, both are raised.
        if (now.Connected && now != told with { Connected = true })
            events.Raise(new DeviceEvent(Pad(index)));
    }

    void AnnounceFingers()
    {
        var screen = new InputDevice(InputDeviceKind.Touchscreen);
        if (announcedTouchscreen != HasTouchscreen)
            changes.Raise(new DeviceChange(screen, announcedTouchscreen = HasTouchscreen));
        var isTouched = false;
        for (var i = 0; i < Fingers.Length; i++)
        {
            // WasDown comes from NextFrame, but positions need their own copy. The loop has no
            // early exit, because each copy must be renewed.
            isTouched |= Fingers[i].IsDown != Fingers[i].WasDown || Fingers[i].Position != announcedFingers[i];
            announcedFingers[i] = Fingers[i].Position;
        }
        if (isTouched)
            events.Raise(new DeviceEvent(screen));
    }
}
