using System.Numerics;
using System.Text;
using Engine.Input;
using Raylib_cs;
using MouseButton = Engine.Input.MouseButton;

namespace Engine.Desktop.Devices;

/// <summary>Reads the keyboard, the mouse and the gamepads of the window into the game's input devices.</summary>
static class DeviceReader
{
    static readonly (KeyboardKey theirs, Key ours)[] KeyMap = [.. MapKeys()];

    static readonly (Raylib_cs.MouseButton theirs, MouseButton ours)[] MouseMap =
    [
        (Raylib_cs.MouseButton.Left, MouseButton.Left),
        (Raylib_cs.MouseButton.Right, MouseButton.Right),
        (Raylib_cs.MouseButton.Middle, MouseButton.Middle),
        (Raylib_cs.MouseButton.Forward, MouseButton.Forward),
        (Raylib_cs.MouseButton.Back, MouseButton.Back),
    ];

    static readonly PressLatch[] KeyLatches = new PressLatch[KeyMap.Length];
    static readonly PressLatch[] ButtonLatches = new PressLatch[MouseMap.Length];

    static readonly (GamepadButton theirs, PadButton ours)[] PadMap =
    [
        (GamepadButton.RightFaceDown, PadButton.South),
        (GamepadButton.RightFaceRight, PadButton.East),
        (GamepadButton.RightFaceLeft, PadButton.West),
        (GamepadButton.RightFaceUp, PadButton.North),
        (GamepadButton.LeftFaceUp, PadButton.DpadUp),
        (GamepadButton.LeftFaceDown, PadButton.DpadDown),
        (GamepadButton.LeftFaceLeft, PadButton.DpadLeft),
        (GamepadButton.LeftFaceRight, PadButton.DpadRight),
        (GamepadButton.LeftTrigger1, PadButton.LeftShoulder),
        (GamepadButton.RightTrigger1, PadButton.RightShoulder),
        (GamepadButton.LeftTrigger2, PadButton.LeftTrigger),
        (GamepadButton.RightTrigger2, PadButton.RightTrigger),
        (GamepadButton.MiddleLeft, PadButton.Select),
        (GamepadButton.MiddleRight, PadButton.Start),
        (GamepadButton.Middle, PadButton.Home),
        (GamepadButton.LeftThumb, PadButton.LeftStickPress),
        (GamepadButton.RightThumb, PadButton.RightStickPress),
    ];

    static IEnumerable<(KeyboardKey, Key)> MapKeys()
    {
        var others = new Dictionary<string, Key>
        {
            ["Zero"] = Key.Digit0,
            ["One"] = Key.Digit1,
            ["Two"] = Key.Digit2,
            ["Three"] = Key.Digit3,
            ["Four"] = Key.Digit4,
            ["Five"] = Key.Digit5,
            ["Six"] = Key.Digit6,
            ["Seven"] = Key.Digit7,
            ["Eight"] = Key.Digit8,
            ["Nine"] = Key.Digit9,
            ["Up"] = Key.UpArrow,
            ["Down"] = Key.DownArrow,
            ["Left"] = Key.LeftArrow,
            ["Right"] = Key.RightArrow,
            ["LeftControl"] = Key.LeftCtrl,
            ["RightControl"] = Key.RightCtrl,
            ["LeftSuper"] = Key.LeftMeta,
            ["RightSuper"] = Key.RightMeta,
            ["KeyboardMenu"] = Key.ContextMenu,
            ["Grave"] = Key.Backquote,
            ["Apostrophe"] = Key.Quote,
            ["Equal"] = Key.Equals,
            ["BackSlash"] = Key.Backslash,
            ["KpEnter"] = Key.NumpadEnter,
            ["KpAdd"] = Key.NumpadPlus,
            ["KpSubtract"] = Key.NumpadMinus,
            ["KpMultiply"] = Key.NumpadMultiply,
            ["KpDivide"] = Key.NumpadDivide,
            ["KpDecimal"] = Key.NumpadPeriod,
        };
        foreach (var key in Enum.GetValues<KeyboardKey>().Distinct())
        {
            var name = key.ToString();
            if (name.Length == 3 && name.StartsWith("Kp", StringComparison.Ordinal))
                name = "Numpad" + name[2];
            if (
                others.TryGetValue(name, out var ours)
                || Enum.TryParse(name, ignoreCase: true, out ours) && ours != Key.None
            )
                yield return (key, ours);
        }
    }

    public static void Read(InputDevices devices)
    {
        MousePresses.Peek(ButtonLatches);
        Raylib.PollInputEvents();
        devices.HasFocus = Raylib.IsWindowFocused();
        if (devices.HasFocus)
            ReadKeys(devices);
        else
            devices.ReleaseAll();
        foreach (var (theirs, ours) in MouseMap)
            devices.Set(ours, ButtonLatches[(int)ours].Next(Raylib.IsMouseButtonDown(theirs)));
        devices.MousePosition = Raylib.GetMousePosition();
        var moved = Raylib.GetMouseDelta();
        devices.MouseDelta += new Vector2(moved.X, -moved.Y);
        devices.Scroll += Raylib.GetMouseWheelMoveV();
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            devices.Typed += new Rune(letter).ToString();
        for (var i = 0; i < devices.Gamepads.Length; i++)
            ReadPad(devices.Gamepads[i], i);
    }

    static void ReadKeys(InputDevices devices)
    {
        for (var pressed = Raylib.GetKeyPressed(); pressed != 0; pressed = Raylib.GetKeyPressed())
        for (var i = 0; i < KeyMap.Length; i++)
            if ((int)KeyMap[i].theirs == pressed)
                KeyLatches[i].Press();
        for (var i = 0; i < KeyMap.Length; i++)
            devices.Set(KeyMap[i].ours, KeyLatches[i].Next(Raylib.IsKeyDown(KeyMap[i].theirs)));
    }

    static void ReadPad(GamepadState pad, int index)
    {
        var connected = (bool)Raylib.IsGamepadAvailable(index);
        if (connected && !pad.Connected)
        {
            pad.Name = Raylib.GetGamepadName_(index);
            pad.Layout =
                pad.Name.Contains("DualSense", StringComparison.OrdinalIgnoreCase) ? PadLayout.DualSense
                : pad.Name.Contains("Wireless Controller", StringComparison.OrdinalIgnoreCase)
                || pad.Name.Contains("DualShock", StringComparison.OrdinalIgnoreCase)
                    ? PadLayout.DualShock
                : PadLayout.XInput;
        }
        pad.Connected = connected;
        if (!connected)
            return;
        foreach (var (theirs, ours) in PadMap)
            pad.Set(ours, Raylib.IsGamepadButtonDown(index, theirs));
        pad.LeftStick = new Vector2(Axis(GamepadAxis.LeftX), -Axis(GamepadAxis.LeftY));
        pad.RightStick = new Vector2(Axis(GamepadAxis.RightX), -Axis(GamepadAxis.RightY));
        pad.LeftTrigger = (Axis(GamepadAxis.LeftTrigger) + 1) / 2;
        pad.RightTrigger = (Axis(GamepadAxis.RightTrigger) + 1) / 2;

        float Axis(GamepadAxis axis) => Raylib.GetGamepadAxisMovement(index, axis);
    }
}
