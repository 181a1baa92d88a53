using Engine.Input;

namespace Pexa.Meta.Platform.MetaInputService;

/// <summary>The type of device that the player uses, as far as it matters for button prompts.</summary>
public enum InputDeviceType
{
    KeyboardMouse,
    Xbox,
    PlayStation,
    Touch,
    NotSupported,
}

public static class InputDeviceTypeHelper
{
    public static InputDeviceType GetInputTypeByDevice(InputDevice? device) =>
        device?.Kind switch
        {
            InputDeviceKind.Gamepad => GetGamepadTypeByDevice(device),
            InputDeviceKind.Touchscreen when Device.IsMobile => InputDeviceType.Touch,
            InputDeviceKind.Keyboard or InputDeviceKind.Mouse when !Device.IsMobile => InputDeviceType.KeyboardMouse,
            _ => InputDeviceType.NotSupported,
        };

    public static InputDeviceType GetGamepadTypeByDevice(InputDevice? device) =>
        device is not { Kind: InputDeviceKind.Gamepad } pad ? InputDeviceType.NotSupported
        : pad.Layout == PadLayout.XInput ? InputDeviceType.Xbox
        : InputDeviceType.PlayStation;

    public static bool IsGamepad(this InputDeviceType type) =>
        type is InputDeviceType.Xbox or InputDeviceType.PlayStation;

    public static bool IsAnyGamepad(this IEnumerable<InputDeviceType> types) => types.Any(IsGamepad);
}
