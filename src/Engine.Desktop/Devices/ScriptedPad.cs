using Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Engine.Desktop.Devices;

/// <summary>The gamepad of a script that plays in a window. To the system it is plugged in like any other, and so its
/// buttons reach the game the way of a real one.</summary>
public sealed unsafe class ScriptedPad : IDisposable
{
    static readonly (PadButton, SDL_GamepadButton)[] Buttons =
    [
        (PadButton.South, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH),
        (PadButton.East, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST),
        (PadButton.West, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST),
        (PadButton.North, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH),
        (PadButton.DpadUp, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP),
        (PadButton.DpadDown, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN),
        (PadButton.DpadLeft, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT),
        (PadButton.DpadRight, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT),
        (PadButton.LeftShoulder, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_SHOULDER),
        (PadButton.RightShoulder, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER),
        (PadButton.Select, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_BACK),
        (PadButton.Start, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START),
        (PadButton.Home, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_GUIDE),
        (PadButton.LeftStickPress, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_STICK),
        (PadButton.RightStickPress, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_STICK),
        (PadButton.Touchpad, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_TOUCHPAD),
    ];

    readonly GamepadState held = new();
    readonly Window window;
    SDL_Joystick* joystick;

    public ScriptedPad(Window window, InputDevices devices)
    {
        this.window = window;
        devices.ScriptedPad = held;
    }

    /// <summary>Reads the gamepads of the window, and leaves the other devices to the script.</summary>
    public void Read(InputDevices devices)
    {
        Update();
        window.Answer();
        window.ReadPads(devices);
    }

    /// <summary>Tells the system what the script holds. The pad is plugged in when the script first uses it.</summary>
    public void Update()
    {
        if (!held.Connected)
            return;
        if (joystick == null)
            PlugIn();
        foreach (var (button, code) in Buttons)
            SDL_SetJoystickVirtualButton(joystick, (int)code, held.IsDown(button));
        Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, held.LeftStick.X);
        Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY, -held.LeftStick.Y);
        Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX, held.RightStick.X);
        Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY, -held.RightStick.Y);
        Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER, held.LeftTrigger * 2 - 1);
        Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER, held.RightTrigger * 2 - 1);
        SDL_UpdateJoysticks();
    }

    void Move(SDL_GamepadAxis axis, float value) =>
        SDL_SetJoystickVirtualAxis(joystick, (int)axis, (short)(value * short.MaxValue));

    void PlugIn()
    {
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"u8); // scripts also play behind other windows
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        var description = new SDL_VirtualJoystickDesc
        {
            version = (uint)sizeof(SDL_VirtualJoystickDesc),
            type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
            vendor_id = 0x054c, // as a DualSense tells
            product_id = 0x0ce6,
            naxes = (ushort)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_COUNT,
            nbuttons = (ushort)SDL_GamepadButton.SDL_GAMEPAD_BUTTON_COUNT,
        };
        joystick = SDL_OpenJoystick(SDL_AttachVirtualJoystick(&description));
    }

    /// <summary>Pulls the pad out.</summary>
    public void Dispose()
    {
        if (joystick == null)
            return;
        var id = SDL_GetJoystickID(joystick);
        SDL_CloseJoystick(joystick);
        SDL_DetachVirtualJoystick(id);
    }
}
