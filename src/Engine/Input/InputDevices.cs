using System.Numerics;

namespace Engine.Input;

/// <summary>Keys by their place on a keyboard with English letters. Control paths use the same names, written small:
/// "leftShift", "1", "upArrow".</summary>
public enum Key : byte
{
    None,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    Digit0,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
    Digit5,
    Digit6,
    Digit7,
    Digit8,
    Digit9,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    Space,
    Enter,
    Tab,
    Escape,
    Backspace,
    Delete,
    Insert,
    Home,
    End,
    PageUp,
    PageDown,
    CapsLock,
    PrintScreen,
    ScrollLock,
    Pause,
    UpArrow,
    DownArrow,
    LeftArrow,
    RightArrow,
    LeftShift,
    RightShift,
    LeftCtrl,
    RightCtrl,
    LeftAlt,
    RightAlt,
    LeftMeta,
    RightMeta,
    ContextMenu,
    Backquote,
    Quote,
    Semicolon,
    Comma,
    Period,
    Slash,
    Backslash,
    LeftBracket,
    RightBracket,
    Minus,
    Equals,
    Numpad0,
    Numpad1,
    Numpad2,
    Numpad3,
    Numpad4,
    Numpad5,
    Numpad6,
    Numpad7,
    Numpad8,
    Numpad9,
    NumpadEnter,
    NumpadPlus,
    NumpadMinus,
    NumpadMultiply,
    NumpadDivide,
    NumpadPeriod,
    NumLock,
}

public enum MouseButton : byte
{
    Left,
    Right,
    Middle,
    Forward,
    Back,
}

public enum PadButton : byte
{
    South,
    East,
    West,
    North,
    DpadUp,
    DpadDown,
    DpadLeft,
    DpadRight,
    LeftShoulder,
    RightShoulder,
    LeftTrigger,
    RightTrigger,
    Select,
    Start,
    Home,
    LeftStickPress,
    RightStickPress,
    Touchpad,
}

/// <summary>Which signs are printed on a pad.</summary>
public enum PadLayout : byte
{
    XInput,
    DualShock,
    DualSense,
}

public static class Keys
{
    static readonly Dictionary<string, Key> ByName = Enum.GetValues<Key>()
        .Where(key => key != Key.None)
        .ToDictionary(NameOf, StringComparer.OrdinalIgnoreCase);

    /// <summary>The name in control paths: "leftShift", "1".</summary>
    public static string NameOf(Key key)
    {
        var name = key.ToString();
        return name.StartsWith("Digit", StringComparison.Ordinal)
            ? name[5..]
            : char.ToLowerInvariant(name[0]) + name[1..];
    }

    public static bool TryParse(string name, out Key key) => ByName.TryGetValue(name, out key);

    public static IEnumerable<string> Names => ByName.Keys;
}

/// <summary>One gamepad as it is now. Sticks: right and up are positive, without a dead zone; triggers 0 to 1.</summary>
public sealed class GamepadState
{
    public bool Connected;
    public string Name = "";
    public PadLayout Layout;
    public Vector2 LeftStick,
        RightStick;
    public float LeftTrigger,
        RightTrigger;
    public uint Buttons;
    internal uint ButtonsBefore;

    public bool WasPressed(PadButton button) => IsDown(button) && (ButtonsBefore >> (int)button & 1) == 0;

    /// <summary>How far the stick axis or trigger is moved that is moved the farthest.</summary>
    public float Farthest =>
        Vector2.Max(
            Vector2.Max(Vector2.Abs(LeftStick), Vector2.Abs(RightStick)),
            new Vector2(LeftTrigger, RightTrigger)
        )
            is var most
            ? MathF.Max(most.X, most.Y)
            : 0;

    public bool IsDown(PadButton button) => (Buttons >> (int)button & 1) != 0;

    public void Set(PadButton button, bool down) =>
        Buttons = down ? Buttons | 1u << (int)button : Buttons & ~(1u << (int)button);
}

/// <summary>One finger on a touchscreen. It keeps its place among the fingers from coming down until it is lifted.</summary>
public sealed class Finger
{
    public bool IsDown;

    /// <summary>In points from the top left of the window.</summary>
    public Vector2 Position;

    internal bool WasDown;

    public bool WasPressed => IsDown && !WasDown;
}

/// <summary>All devices as they are in this frame. A window, a script or a test writes it; the game's controls read it.</summary>
public sealed partial class InputDevices
{
    public const int MaxPads = 4,
        MaxFingers = 5;

    UInt128 keys,
        before;
    uint mouse,
        mouseBefore;
    readonly Dictionary<string, VirtualControl> onScreen = [];

    public GamepadState[] Gamepads { get; } = [.. Enumerable.Range(0, MaxPads).Select(_ => new GamepadState())];
    public Finger[] Fingers { get; } = [.. Enumerable.Range(0, MaxFingers).Select(_ => new Finger())];
    public bool HasTouchscreen;

    /// <summary>In points from the top left of the window.</summary>
    public Vector2 MousePosition;

    /// <summary>Movement since the last frame: right and up are positive.</summary>
    public Vector2 MouseDelta;

    /// <summary>Notches of the wheel since the last frame.</summary>
    public Vector2 Scroll;

    /// <summary>What was typed since the last frame, as text.</summary>
    public string Typed = "";
    public bool HasFocus = true;

    /// <summary>What was last copied, here or in another program.</summary>
    public Clipboard Clipboard { get; set; } = new();

    /// <summary>The game wants the mouse caught and hidden; the window obeys.</summary>
    public bool CapturesMouse;

    /// <summary>The mouse only points at the screen: no action hears its buttons or its movement.</summary>
    public bool MouseIsFinger;

    public bool IsDown(Key key) => (keys >> (int)key & 1) != 0;

    public bool WasPressed(Key key) => IsDown(key) && (before >> (int)key & 1) == 0;

    public bool WasReleased(Key key) => !IsDown(key) && (before >> (int)key & 1) != 0;

    public bool IsDown(MouseButton button) => (mouse >> (int)button & 1) != 0;

    public bool WasPressed(MouseButton button) => IsDown(button) && (mouseBefore >> (int)button & 1) == 0;

    public bool WasReleased(MouseButton button) => !IsDown(button) && (mouseBefore >> (int)button & 1) != 0;

    public bool AnyKey => keys != 0;

    /// <summary>The left mouse button or a finger came down in this frame.</summary>
    public bool PointerWasPressed =>
        WasPressed(MouseButton.Left) || Array.Exists(Fingers, static finger => finger.WasPressed);

    /// <summary>Of the first finger that is down, or else of the mouse.</summary>
    public Vector2 PointerPosition => Array.Find(Fingers, static finger => finger.IsDown)?.Position ?? MousePosition;

    public void Set(Key key, bool down) =>
        keys = down ? keys | UInt128.One << (int)key : keys & ~(UInt128.One << (int)key);

    public void Set(MouseButton button, bool down) =>
        mouse = down ? mouse | 1u << (int)button : mouse & ~(1u << (int)button);

    /// <summary>The control of things on the screen with this path, made when it is first asked for.</summary>
    public VirtualControl Virtual(string path) =>
        onScreen.TryGetValue(path, out var control) ? control : onScreen[path] = new VirtualControl(path);

    /// <summary>Starts a frame: what is down stays down, movement and text begin anew.</summary>
    public void NextFrame()
    {
        before = keys;
        mouseBefore = mouse;
        foreach (var pad in Gamepads)
            pad.ButtonsBefore = pad.Buttons;
        foreach (var finger in Fingers)
            finger.WasDown = finger.IsDown;
        MouseDelta = default;
        Scroll = default;
        Typed = "";
    }

    /// <summary>Lets go of everything, as when the window loses the focus.</summary>
    public void ReleaseAll()
    {
        keys = 0;
        mouse = 0;
        foreach (var finger in Fingers)
            finger.IsDown = false;
        foreach (var control in onScreen.Values)
            control.Value = default;
        foreach (var pad in Gamepads)
        {
            pad.Buttons = 0;
            pad.LeftStick = default;
            pad.RightStick = default;
            pad.LeftTrigger = 0;
            pad.RightTrigger = 0;
        }
    }
}
