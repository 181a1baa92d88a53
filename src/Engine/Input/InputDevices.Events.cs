using System.Numerics;
using Engine.Reactive;

namespace Engine.Input;

/// <summary>Something about a device is not as it was a frame ago.</summary>
/// <param name="Movement">For the mouse: how far it moved, when it did.</param>
public readonly record struct DeviceEvent(InputDevice Device, Vector2? Movement = null);

public readonly record struct DeviceChange(InputDevice Device, bool IsConnected);

public sealed partial class InputDevices
{
    readonly record struct PadReading(bool Connected, uint Buttons, Vector2 Left, Vector2 Right, Vector2 Triggers);

    readonly ReactiveEvent<DeviceEvent> events = new();
    readonly ReactiveEvent<DeviceChange> changes = new();
    readonly PadReading[] toldPads = new PadReading[MaxPads];
    readonly Vector2[] toldFingers = new Vector2[MaxFingers];
    bool toldTouchscreen;

    public IObservable<DeviceEvent> Events => events;

    /// <summary>A device came or went.</summary>
    public IObservable<DeviceChange> Changes => changes;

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

    /// <summary>Raises <see cref="Changes"/> and <see cref="Events"/>. Once a frame, by whoever wrote the devices, when he is done.</summary>
    public void Announce()
    {
        for (var i = 0; i < Gamepads.Length; i++)
            AnnouncePad(i);
        AnnounceFingers();
        foreach (var control in onScreen.Values)
        {
            if (control.Told == control.Value)
                continue;
            control.Told = control.Value;
            events.Raise(new DeviceEvent(new InputDevice(InputDeviceKind.OnScreen)));
        }
        if (keys != before)
            events.Raise(new DeviceEvent(new InputDevice(InputDeviceKind.Keyboard)));
        if (mouse != mouseBefore || MouseDelta != default || Scroll != default)
            events.Raise(
                new DeviceEvent(new InputDevice(InputDeviceKind.Mouse), MouseDelta == default ? null : MouseDelta)
            );
    }

    void AnnouncePad(int index)
    {
        var (pad, told) = (Gamepads[index], toldPads[index]);
        var now = toldPads[index] = !pad.Connected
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
        if (now.Connected && now != told with { Connected = true })
            events.Raise(new DeviceEvent(Pad(index)));
    }

    void AnnounceFingers()
    {
        var screen = new InputDevice(InputDeviceKind.Touchscreen);
        if (toldTouchscreen != HasTouchscreen)
            changes.Raise(new DeviceChange(screen, toldTouchscreen = HasTouchscreen));
        var isTouched = false;
        for (var i = 0; i < Fingers.Length; i++)
        {
            isTouched |= Fingers[i].IsDown != Fingers[i].WasDown || Fingers[i].Position != toldFingers[i];
            toldFingers[i] = Fingers[i].Position;
        }
        if (isTouched)
            events.Raise(new DeviceEvent(screen));
    }
}
