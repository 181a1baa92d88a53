using System.Numerics;

namespace Engine.Input;

/// <summary>Keys by their position on an English keyboard. Control paths use the same names, but begin with a small
/// letter: "leftShift", "1", "upArrow".</summary>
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

/// <summary>The kind of symbols that are printed on a gamepad.</summary>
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

    /// <summary>The key's name in control paths, such as "leftShift" or "1".</summary>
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

/// <summary>The current state of a gamepad. For sticks, right and up are positive, and there is no dead zone. Triggers
/// go from 0 to 1.</summary>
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

    /// <summary>The greatest value of any stick axis or trigger.</summary>
    public float Farthest =>
        Vector2.Max(
            Vector2.Max(Vector2.Abs(LeftStick), Vector2.Abs(RightStick)),
            new Vector2(LeftTrigger, RightTrigger)
        )
            is var most
            ? MathF.Max(most.X, most.Y)
            : 0;

    public bool IsDown(PadButton button) => (Buttons >> (int)button & 1) != 0;

    public void Release()
    {
        Buttons = 0;
        LeftStick = default;
        RightStick = default;
        LeftTrigger = 0;
        RightTrigger = 0;
    }

    public void Set(PadButton button, bool down) =>
        Buttons = down ? Buttons | 1u << (int)button : Buttons & ~(1u << (int)button);
}

/// <summary>A finger on a touchscreen. It keeps its index in <see cref="InputDevices.Fingers"/> until it is
/// lifted.</summary>
public sealed class Finger
{
    public bool IsDown;

    /// <summary>Position in pixels from the top left of the window.</summary>
    public Vector2 Position;

    internal bool WasDown;

    public bool WasPressed => IsDown && !WasDown;
}

/// <summary>The state of all devices in this frame. A window, a script or a test writes it, and the game's actions read
/// it.</summary>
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

    /// <summary>The pad whose buttons scripts press: the first one, unless a window passes them on to it.</summary>
    public GamepadState ScriptedPad
    {
        get => field ?? Gamepads[0];
        set;
    }

    public Finger[] Fingers { get; } = [.. Enumerable.Range(0, MaxFingers).Select(_ => new Finger())];
    public bool HasTouchscreen;

    /// <summary>Position in pixels from the top left of the window.</summary>
    public Vector2 MousePosition;

    /// <summary>Movement of the mouse since the last frame. Right and up are positive.</summary>
    public Vector2 MouseDelta;

    /// <summary>Notches that the wheel was turned since the last frame.</summary>
    public Vector2 Scroll;

    /// <summary>Text that was typed since the last frame.</summary>
    public string Typed = "";
    public bool HasFocus = true;

    /// <summary>The text that was last copied, here or in another program.</summary>
    public Clipboard Clipboard { get; set; } = new();

    /// <summary>What the player's keyboard writes at a key's place, in capitals. It returns null where that is the English
    /// letter, or isn't known.</summary>
    public Func<Key, string?> LetterOf { get; set; } = _ => null;

    /// <summary>Set by the game when the window should capture the mouse and hide it.</summary>
    public bool CapturesMouse;

    /// <summary>Set in each frame in which the player may write text, with the help of the system's input methods.</summary>
    public bool TakesText;

    /// <summary>When true, the mouse only points at the screen, and no action gets its buttons or movement.</summary>
    public bool MouseIsFinger;

    public bool IsDown(Key key) => (keys >> (int)key & 1) != 0;

    public bool WasPressed(Key key) => IsDown(key) && (before >> (int)key & 1) == 0;

    public bool WasReleased(Key key) => !IsDown(key) && (before >> (int)key & 1) != 0;

    public bool IsDown(MouseButton button) => (mouse >> (int)button & 1) != 0;

    public bool WasPressed(MouseButton button) => IsDown(button) && (mouseBefore >> (int)button & 1) == 0;

    public bool WasReleased(MouseButton button) => !IsDown(button) && (mouseBefore >> (int)button & 1) != 0;

    public bool AnyKey => keys != 0;

    /// <summary>True in the frame in which the left mouse button or a finger went down.</summary>
    public bool PointerWasPressed =>
        WasPressed(MouseButton.Left) || Array.Exists(Fingers, static finger => finger.WasPressed);

    public void Set(Key key, bool down) =>
        keys = down ? keys | UInt128.One << (int)key : keys & ~(UInt128.One << (int)key);

    public void Set(MouseButton button, bool down) =>
        mouse = down ? mouse | 1u << (int)button : mouse & ~(1u << (int)button);

    /// <summary>Returns the on-screen control with this path. It is created when it is first used.</summary>
    public VirtualControl Virtual(string path) =>
        onScreen.TryGetValue(path, out var control) ? control : onScreen[path] = new VirtualControl(path);

    /// <summary>Begins a frame. What is held stays held; movement and text are cleared.</summary>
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

    /// <summary>Releases everything, for example when the window loses the focus.</summary>
    public void ReleaseAll()
    {
        keys = 0;
        mouse = 0;
        foreach (var finger in Fingers)
            finger.IsDown = false;
        foreach (var control in onScreen.Values)
            control.Value = default;
        foreach (var pad in Gamepads)
            pad.Release();
    }
}
