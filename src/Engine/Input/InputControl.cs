/*
 * Turns a control path into a small value that can be read in each frame without parsing the text
 * again. The constructor splits the path into a device and a name, and stores the kind of control
 * with a button number, a pad layout or a stick direction. Read switches on that kind, leaves out
 * devices that the caller doesn't allow, and returns a vector in which a held key or button is (1,
 * 0). DeviceOf agrees with Read about the gamepad because both go through ReadPads. The state
 * stays in InputDevices; only an on-screen control is looked up once and kept.
 */
using System.Numerics;

namespace Engine.Input;

public enum InputDeviceKind : byte
{
    Keyboard,
    Mouse,
    Gamepad,
    OnScreen,
    Touchscreen,
}

/// <summary>An input device. Gamepads are told apart by their index in <see cref="InputDevices.Gamepads"/>.</summary>
public readonly record struct InputDevice(InputDeviceKind Kind, int Pad = 0)
{
    /// <summary>The layout of a gamepad. It is ignored when devices are compared.</summary>
    public PadLayout Layout { get; init; }

    /// <summary>
    /// Leaving out Layout lets a device built from kind and index alone, as in ReadPads, match an
    /// entry in a list of allowed devices that carries a layout.
    /// </summary>
    public bool Equals(InputDevice other) => (Kind, Pad) == (other.Kind, other.Pad);

    /// <summary>
    /// Must use the same two values as Equals, or equal devices would get lost in dictionaries and
    /// sets.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(Kind, Pad);
}

/// <summary>A control on the screen, such as a stick or an area that a finger moves. Its owner writes the
/// value.</summary>
public sealed class VirtualControl(string path)
{
    public string Path => path;
    public Vector2 Value;
    /// <summary>
    /// The value at the last InputDevices.Announce, which raises an event only when Value differs
    /// from it.
    /// </summary>
    internal Vector2 Announced;
}

/// <summary>Reads the control that a path such as "&lt;Gamepad&gt;/leftStick/up" names. An unknown path reads as
/// zero.</summary>
readonly struct InputControl
{
    enum Part : byte
    {
        /// <summary>
        /// Must stay first: a default InputControl has this part, and so does a path that the
        /// constructor gives up on.
        /// </summary>
        None,
        Key,
        EitherKey,
        MouseButton,
        MouseDelta,
        MousePosition,
        ScrollSideways,
        Scroll,
        PadButton,
        LeftStick,
        RightStick,
        Virtual,
    }

    readonly Part part;
    /// <summary>
    /// A Key, MouseButton or PadButton as a number; part tells which. It is 0 for the parts that
    /// need none.
    /// </summary>
    readonly int code;
    /// <summary>
    /// Null accepts a pad of any layout.
    /// </summary>
    readonly PadLayout? layout;
    /// <summary>
    /// The direction to measure along, or zero for the whole stick.
    /// </summary>
    readonly Vector2 axis;
    readonly VirtualControl? control;

    public InputControl(string path, InputDevices devices)
    {
        // In "<Gamepad>/leftStick/up" the ">/" is at index 8, so the device is "Gamepad" and the
        // name is "leftStick/up". Text without this form leaves all fields at their defaults, and
        // so Part.None.
        if (!path.StartsWith('<') || path.IndexOf(">/", StringComparison.Ordinal) is not (> 0 and var end))
            return;
        var device = path[1..end];
        var name = path[(end + 2)..];
        switch (device)
        {
            case "Keyboard":
                (part, code) = name switch
                {
                    "shift" => (Part.EitherKey, (int)Key.LeftShift),
                    "ctrl" => (Part.EitherKey, (int)Key.LeftCtrl),
                    "alt" => (Part.EitherKey, (int)Key.LeftAlt),
                    _ => Keys.TryParse(name, out var key) ? (Part.Key, (int)key) : default,
                };
                break;
            case "Mouse":
                (part, code) = name switch
                {
                    "delta" => (Part.MouseDelta, 0),
                    "position" => (Part.MousePosition, 0),
                    "{ScrollHorizontal}" or "scroll/x" => (Part.ScrollSideways, 0),
                    "scroll" => (Part.Scroll, 0),
                    _ => Buttons.Mouse(name) is { } button ? (Part.MouseButton, (int)button) : default,
                };
                break;
            case "Gamepad" or "XInputController" or "DualShockGamepad" or "DualSenseGamepadHID":
                layout = device switch
                {
                    "XInputController" => PadLayout.XInput,
                    "DualShockGamepad" => PadLayout.DualShock,
                    "DualSenseGamepadHID" => PadLayout.DualSense,
                    _ => null,
                };
                // Buttons come first, so "leftStickPress" is a button here; only names that aren't
                // buttons are tried as sticks.
                if (Buttons.Pad(name) is { } padButton)
                {
                    part = Part.PadButton;
                    code = (int)padButton;
                }
                else if (name.Split('/')[0] is "leftStick" or "rightStick")
                {
                    part = name[0] == 'l' ? Part.LeftStick : Part.RightStick;
                    axis = Direction(name);
                }
                break;
            default:
                part = Part.Virtual;
                // Looked up by the whole path, so the control's owner and its readers share one
                // object, whichever of them asks first. Read uses this object and not the devices
                // passed to it.
                control = devices.Virtual(path);
                break;
        }
    }

    /// <summary>True for a control whose value is a movement since the last frame, and not a state.</summary>
    public bool IsMovement => part is Part.MouseDelta or Part.Scroll or Part.ScrollSideways;
    public bool IsOnScreen => part == Part.Virtual;

    public Vector2 Read(InputDevices devices, IReadOnlyList<InputDevice>? allowed)
    {
        switch (part)
        {
            case Part.None:
                return default;
            case Part.Virtual:
                return Allows(InputDeviceKind.OnScreen) ? control!.Value : default;
            case Part.Key:
                return Allows(InputDeviceKind.Keyboard) ? Held(devices.IsDown((Key)code)) : default;
            case Part.EitherKey:
                // Relies on the order of Key, where the right key directly follows the left one:
                // LeftShift + 1 is RightShift.
                return Allows(InputDeviceKind.Keyboard)
                    ? Held(devices.IsDown((Key)code) || devices.IsDown((Key)code + 1))
                    : default;
            case Part.PadButton or Part.LeftStick or Part.RightStick:
                return ReadPads(devices, allowed, out _);
        }
        // Only mouse parts get this far, so one check covers them all. A null list allows all
        // devices.
        if (!Allows(InputDeviceKind.Mouse))
            return default;
        return part switch
        {
            Part.MouseButton or Part.MouseDelta when devices.MouseIsFinger => default,
            Part.MouseButton => Held(devices.IsDown((MouseButton)code)),
            Part.MouseDelta => devices.MouseDelta,
            Part.MousePosition => devices.MousePosition,
            Part.Scroll => devices.Scroll,
            _ => new Vector2(devices.Scroll.X, 0),
        };

        bool Allows(InputDeviceKind kind) => allowed == null || allowed.Contains(new InputDevice(kind));
    }

    /// <summary>The device that the value of <see cref="Read"/> comes from.</summary>
    public InputDevice DeviceOf(InputDevices devices, IReadOnlyList<InputDevice>? allowed)
    {
        if (part is not (Part.PadButton or Part.LeftStick or Part.RightStick))
            return new InputDevice(
                part switch
                {
                    Part.Key or Part.EitherKey => InputDeviceKind.Keyboard,
                    Part.Virtual => InputDeviceKind.OnScreen,
                    _ => InputDeviceKind.Mouse,
                }
            );
        // Scans the pads again just to learn which one wins; the value is dropped.
        ReadPads(devices, allowed, out var pad);
        return devices.Pad(pad);
    }

    /// <summary>Reads the gamepad on which the control is moved furthest.</summary>
    Vector2 ReadPads(InputDevices devices, IReadOnlyList<InputDevice>? allowed, out int which)
    {
        // Index 0 is also the answer when no pad is moved.
        which = 0;
        var most = Vector2.Zero;
        for (var i = 0; i < devices.Gamepads.Length; i++)
        {
            var pad = devices.Gamepads[i];
            if (!pad.Connected || layout != null && pad.Layout != layout)
                continue;
            if (allowed != null && !allowed.Contains(new InputDevice(InputDeviceKind.Gamepad, i)))
                continue;
            var value =
                part == Part.PadButton
                    ? ReadButton(pad)
                    : Stick(part == Part.LeftStick ? pad.LeftStick : pad.RightStick);
            // The comparison is strict, so of two pads moved equally far the one with the lower
            // index wins.
            if (value.LengthSquared() > most.LengthSquared())
            {
                most = value;
                which = i;
            }
        }
        return most;
    }

    /// <summary>
    /// A trigger counts by its travel or its button bit, whichever is greater: 0.4 with the bit
    /// clear reads 0.4, and with the bit set it reads 1.
    /// </summary>
    Vector2 ReadButton(GamepadState pad) =>
        (PadButton)code switch
        {
            PadButton.LeftTrigger => new Vector2(
                Math.Max(pad.LeftTrigger, pad.IsDown(PadButton.LeftTrigger) ? 1 : 0),
                0
            ),
            PadButton.RightTrigger => new Vector2(
                Math.Max(pad.RightTrigger, pad.IsDown(PadButton.RightTrigger) ? 1 : 0),
                0
            ),
            var button => Held(pad.IsDown(button)),
        };

    /// <summary>
    /// With a direction, the result is how far the stick leans that way, in X. A stick at (0.3,
    /// -0.8) reads 0.8 for "down" and 0 for "up", as negative amounts are cut off.
    /// </summary>
    Vector2 Stick(Vector2 stick) => axis == default ? stick : new Vector2(Math.Max(0, Vector2.Dot(stick, axis)), 0);

    static Vector2 Held(bool down) => down ? Vector2.UnitX : Vector2.Zero;

    /// <summary>
    /// Without a slash, IndexOf gives -1 and the whole name is compared. "leftStick" matches no
    /// direction and yields zero, which Stick takes as the whole stick.
    /// </summary>
    static Vector2 Direction(string name) =>
        name[(name.IndexOf('/') + 1)..] switch
        {
            "up" => Vector2.UnitY,
            "down" => -Vector2.UnitY,
            "left" => -Vector2.UnitX,
            "right" => Vector2.UnitX,
            _ => default,
        };
}
