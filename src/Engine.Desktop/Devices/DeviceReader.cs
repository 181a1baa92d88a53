/*
 * Gathers input between frames and hands it over once per frame. Note takes the system's events:
 * presses go into latches, movement, scrolling and text are summed up, and pads get a slot. Read
 * joins the latches with what is held at that moment, writes the result to the InputDevices and
 * empties the sums, so events must reach Note before the Read that should show them. Read also
 * starts the gamepad support on its first call, and applies the game's wishes for mouse capture
 * and text input to the window.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Engine.Desktop.Devices;

/// <summary>Reads the keyboard, the mouse and the gamepads of the window into the game's input devices. It hears of each
/// press, so that none is missed, however short it is.</summary>
sealed unsafe class DeviceReader(SDL_Window* window)
{
    /// <summary>From where on a trigger also counts as a button.</summary>
    const float TriggerPress = 0.5f;

    /// <summary>Nanoseconds within which nobody clicks twice. Where a window manager listens too, the system reports some
    /// short clicks again after a few milliseconds.</summary>
    const ulong FastestClick = 30_000_000;

    /// <summary>Our keys that have quite another name there.</summary>
    static readonly Dictionary<Key, string> OtherNames = new()
    {
        [Key.Enter] = "RETURN",
        [Key.LeftShift] = "LSHIFT",
        [Key.RightShift] = "RSHIFT",
        [Key.LeftCtrl] = "LCTRL",
        [Key.RightCtrl] = "RCTRL",
        [Key.LeftAlt] = "LALT",
        [Key.RightAlt] = "RALT",
        [Key.LeftMeta] = "LGUI",
        [Key.RightMeta] = "RGUI",
        [Key.ContextMenu] = "APPLICATION",
        [Key.Backquote] = "GRAVE",
        [Key.Quote] = "APOSTROPHE",
        [Key.NumLock] = "NUMLOCKCLEAR",
    };

    /// <summary>
    /// Must stand below OtherNames, since static fields are initialized in order and CodeOf reads
    /// it. A key without a matching scancode makes CodeOf throw, so a new key with a different name
    /// needs an entry there.
    /// </summary>
    static readonly Dictionary<SDL_Scancode, Key> KeysByCode = Enum.GetValues<Key>()
        .Where(key => key != Key.None)
        .ToDictionary(CodeOf);

    /// <summary>The buttons of a mouse and of a gamepad, in the order of their numbers there.</summary>
    static readonly MouseButton[] MouseButtons =
    [
        MouseButton.Left,
        MouseButton.Middle,
        MouseButton.Right,
        MouseButton.Back,
        MouseButton.Forward,
    ];

    /// <summary>
    /// The position is SDL's number of the button: Note uses the number as an index, and ReadPad
    /// casts the index back. A changed order would mix up the buttons.
    /// </summary>
    static readonly PadButton[] PadButtons =
    [
        PadButton.South,
        PadButton.East,
        PadButton.West,
        PadButton.North,
        PadButton.Select,
        PadButton.Home,
        PadButton.Start,
        PadButton.LeftStickPress,
        PadButton.RightStickPress,
        PadButton.LeftShoulder,
        PadButton.RightShoulder,
        PadButton.DpadUp,
        PadButton.DpadDown,
        PadButton.DpadLeft,
        PadButton.DpadRight,
    ];

    /// <summary>
    /// Indexed by the number of the key, so no key may have a higher number than NumLock.
    /// </summary>
    readonly PressLatch[] keyLatches = new PressLatch[(int)Key.NumLock + 1];
    readonly PressLatch[] buttonLatches = new PressLatch[MouseButtons.Length];
    readonly ulong[] clickedAt = new ulong[MouseButtons.Length];
    readonly PressLatch[,] padLatches = new PressLatch[InputDevices.MaxPads, PadButtons.Length];
    /// <summary>
    /// Pointers to the opened pads, where 0 marks a free slot. A pad keeps its slot, and so its
    /// place in devices.Gamepads, until it is removed.
    /// </summary>
    readonly nint[] pads = new nint[InputDevices.MaxPads];
    Vector2 moved,
        scrolled;
    string typed = "";

    static SDL_Scancode CodeOf(Key key)
    {
        // Digit1 becomes 1, Numpad1 becomes KP_1 and ArrowUp becomes Up, which matches
        // SDL_SCANCODE_UP because case is ignored.
        var name =
            OtherNames.GetValueOrDefault(key)
            ?? key.ToString()
                .Replace("Digit", "", StringComparison.Ordinal)
                .Replace("Numpad", "KP_", StringComparison.Ordinal)
                .Replace("Arrow", "", StringComparison.Ordinal);
        return Enum.Parse<SDL_Scancode>("SDL_SCANCODE_" + name, ignoreCase: true);
    }

    /// <summary>Takes note of what the system reports, for the next frame.</summary>
    public void Note(in SDL_Event report)
    {
        switch (report.Type)
        {
            // Repeats of a held key are left out, as they would count as new presses.
            case SDL_EventType.SDL_EVENT_KEY_DOWN when !report.key.repeat:
                if (KeysByCode.TryGetValue(report.key.scancode, out var key))
                    keyLatches[(int)key].Press();
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                typed += Marshal.PtrToStringUTF8((nint)report.text.text);
                break;
            // SDL numbers the mouse buttons from 1, the arrays from 0. Buttons beyond the list are
            // ignored.
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when report.button.button <= MouseButtons.Length:
                var button = report.button.button - 1;
                if (report.button.timestamp - clickedAt[button] > FastestClick)
                    buttonLatches[button].Press();
                // Set even if the press was not taken, so the gap counts from the last report: of
                // presses at 100, 120 and 140 ms, only the first is latched.
                clickedAt[button] = report.button.timestamp;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                // SDL's y grows downwards; the sign is turned so that up is positive, as for the
                // sticks.
                moved += new Vector2(report.motion.xrel, -report.motion.yrel);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                scrolled += new Vector2(report.wheel.x, report.wheel.y);
                break;
            // Takes the first free slot. If there is none, the pad is not opened.
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED when Array.IndexOf(pads, 0) is >= 0 and var free:
                pads[free] = (nint)SDL_OpenGamepad(report.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED when IndexOf(report.gdevice.which) is >= 0 and var pad:
                SDL_CloseGamepad((SDL_Gamepad*)pads[pad]);
                // The empty slot tells the next ReadPad to release the buttons and mark the pad as
                // disconnected.
                pads[pad] = 0;
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN when report.gbutton.button < PadButtons.Length:
                if (IndexOf(report.gbutton.which) is >= 0 and var index)
                    padLatches[index, report.gbutton.button].Press();
                break;
        }
    }

    int IndexOf(SDL_JoystickID pad) => Array.IndexOf(pads, (nint)SDL_GetGamepadFromID(pad));

    public void Read(InputDevices devices)
    {
        // Looking for pads takes a while, and the first picture should not wait for it.
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_GAMEPAD) == 0)
        {
            // SDL reports pads that are already plugged in as added once this has run, so they
            // reach Note like those that come later.
            SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
            devices.Clipboard = new SystemClipboard();
            devices.LetterOf = LetterOf;
        }
        devices.HasFocus = (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS) != 0;
        if (!devices.HasFocus)
            devices.ReleaseAll();
        var held = SDL_GetKeyboardState(null);
        // The latch carries a press that began and ended between two frames, which the held state
        // no longer shows. Without focus, a key counts as not held.
        foreach (var (code, key) in KeysByCode)
            devices.Set(key, keyLatches[(int)key].Next(devices.HasFocus && held[(int)code]));
        ReadMouse(devices);
        devices.Typed += typed;
        typed = "";
        ReadPads(devices);
        // Losing the focus gives the pointer back to the system, and the capture returns with the
        // focus if the game still wants it.
        var capturesMouse = devices.CapturesMouse && devices.HasFocus;
        if (capturesMouse != SDL_GetWindowRelativeMouseMode(window))
        {
            // Otherwise clicks would go to other windows until the player finds the way in.
            var isOutside = capturesMouse && SDL_GetMouseFocus() != window;
            if (isOutside)
                CenterMouse();
            SDL_SetWindowRelativeMouseMode(window, capturesMouse);
            // Now this only says where the pointer will be seen again.
            if (isOutside)
                CenterMouse();
        }
        // Compared with the real state of the window, so that SDL is only called when something
        // changes.
        if (devices.TakesText != SDL_TextInputActive(window))
            _ = devices.TakesText ? SDL_StartTextInput(window) : SDL_StopTextInput(window);
        // The wish lasts for one frame: if the game does not repeat it, the next Read stops the
        // text input.
        devices.TakesText = false;
    }

    void CenterMouse()
    {
        int width,
            height;
        SDL_GetWindowSize(window, &width, &height);
        SDL_WarpMouseInWindow(window, width / 2f, height / 2f);
    }

    void ReadMouse(InputDevices devices)
    {
        float x,
            y;
        var held = (uint)SDL_GetMouseState(&x, &y);
        // Bit 0 of the mask is SDL's button 1, so a mask of binary 100 means MouseButtons[2], the
        // right button.
        for (var i = 0; i < MouseButtons.Length; i++)
            devices.Set(MouseButtons[i], buttonLatches[i].Next((held >> i & 1) != 0));
        // SDL gives the position in window units, and the density turns it into pixels: (100, 50)
        // at density 2 becomes (200, 100).
        devices.MousePosition = new Vector2(x, y) * SDL_GetWindowPixelDensity(window);
        devices.MouseDelta += moved;
        devices.Scroll += scrolled;
        moved = scrolled = default;
    }

    public void ReadPads(InputDevices devices)
    {
        for (var i = 0; i < pads.Length; i++)
            ReadPad(devices.Gamepads[i], i);
    }

    void ReadPad(GamepadState state, int index)
    {
        var pad = (SDL_Gamepad*)pads[index];
        if (pad == null)
        {
            // Releases only on the change to disconnected, not in each frame for an empty slot.
            if (state.Connected)
                state.Release();
            state.Connected = false;
            return;
        }
        // The name and the layout are only asked for when a pad appears in the slot.
        if (!state.Connected)
        {
            state.Connected = true;
            state.Name = SDL_GetGamepadName(pad) ?? "";
            state.Layout = SDL_GetGamepadType(pad) switch
            {
                SDL_GamepadType.SDL_GAMEPAD_TYPE_PS5 => PadLayout.DualSense,
                SDL_GamepadType.SDL_GAMEPAD_TYPE_PS3 or SDL_GamepadType.SDL_GAMEPAD_TYPE_PS4 => PadLayout.DualShock,
                _ => PadLayout.XInput,
            };
        }
        for (var i = 0; i < PadButtons.Length; i++)
            state.Set(PadButtons[i], padLatches[index, i].Next(SDL_GetGamepadButton(pad, (SDL_GamepadButton)i)));
        // Not part of PadButtons, so it has no latch and only counts if it is held at the moment
        // of reading.
        state.Set(PadButton.Touchpad, SDL_GetGamepadButton(pad, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_TOUCHPAD));
        state.LeftStick = new Vector2(
            Axis(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX),
            -Axis(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY)
        );
        state.RightStick = new Vector2(
            Axis(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX),
            -Axis(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY)
        );
        state.LeftTrigger = Axis(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER);
        state.RightTrigger = Axis(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER);
        // SDL reports triggers as axes, so their button state is derived here and has no latch.
        state.Set(PadButton.LeftTrigger, state.LeftTrigger > TriggerPress);
        state.Set(PadButton.RightTrigger, state.RightTrigger > TriggerPress);

        // A short reaches from -32768 to 32767, so the lowest value would come out slightly below
        // -1 without the limit.
        float Axis(SDL_GamepadAxis axis) => Math.Max(-1, SDL_GetGamepadAxis(pad, axis) / (float)short.MaxValue);
    }

    /// <summary>Asks each time, because players change the layout of their keyboard while the game runs.</summary>
    static string? LetterOf(Key key)
    {
        var code = CodeOf(key);
        var letter = SDL_GetKeyName(SDL_GetKeyFromScancode(code, SDL_Keymod.SDL_KMOD_NONE, key_event: true));
        // Null means that the layout adds nothing to the key's own name. The key A gives null on a
        // QWERTY layout, but Q on AZERTY.
        return string.IsNullOrEmpty(letter) || letter == SDL_GetScancodeName(code) ? null : letter;
    }
}
