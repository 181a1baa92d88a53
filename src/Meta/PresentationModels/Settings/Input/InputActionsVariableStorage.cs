/*
 * Maps each input setting to a short key in the variable storage and keeps no copy of its own.
 * Numbers are read with GetFloat, while key names and the invert flag go through GetText, which
 * turns whatever is stored into text. Callers such as GamepadInputActionsSettings pass the
 * binding's value as the default, so the binding decides as long as nothing is stored.
 */
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Stores the settings of keyboard, mouse and gamepad. Each getter returns the given default if nothing is stored.
/// </summary>
public interface IInputActionsVariableStorage
{
    string? GetKeyboardKey(InputActionType type, string? defaultValue);
    string? GetGamepadKey(InputActionType type, string? defaultValue);
    float GetGamepadDeadzone(float defaultValue);
    void SetGamepadDeadzone(float deadzone);
    float GetMouseSensitivity(float defaultValue);
    void SetMouseSensitivity(float scale);
    bool GetGamepadInvert(bool defaultValue);
    void SetGamepadInvert(bool isInverted);
    float GetGamepadSensitivity(float defaultValue);
    void SetGamepadSensitivity(float scale);
}

public sealed class InputActionsVariableStorage(IKeyRoutingVariableStorage storage) : IInputActionsVariableStorage
{
    /// <summary>
    /// Players' values are found by these texts, so changing one loses what was stored under it and
    /// brings back the default.
    /// </summary>
    const string GamepadSensitivityKey = "sgmp",
        MouseSensitivityKey = "smse",
        GamepadInvertKey = "igmp",
        GamepadDeadzoneKey = "dgmp",
        KeyboardKey = "kbd",
        GamepadKey = "gmp";

    /// <summary>
    /// The number of the enum member comes first: jump has the value 4, so its key is read from
    /// "4kbd".
    /// </summary>
    public string? GetKeyboardKey(InputActionType type, string? defaultValue) =>
        GetText($"{(int)type}{KeyboardKey}", defaultValue);

    public string? GetGamepadKey(InputActionType type, string? defaultValue) =>
        GetText($"{(int)type}{GamepadKey}", defaultValue);

    public float GetGamepadDeadzone(float defaultValue) => storage.GetFloat(GamepadDeadzoneKey, defaultValue);

    public void SetGamepadDeadzone(float deadzone) => storage.SetValue(GamepadDeadzoneKey, deadzone);

    public float GetMouseSensitivity(float defaultValue) => storage.GetFloat(MouseSensitivityKey, defaultValue);

    public void SetMouseSensitivity(float scale) => storage.SetValue(MouseSensitivityKey, scale);

    /// <summary>
    /// SetGamepadInvert writes 1 or 0, but "true" and "false" are understood too, in upper or lower
    /// case. A missing value or other text gives the default.
    /// </summary>
    public bool GetGamepadInvert(bool defaultValue) =>
        GetText(GamepadInvertKey, null)?.ToLowerInvariant() switch
        {
            "1" or "true" => true,
            "0" or "false" => false,
            _ => defaultValue,
        };

    public void SetGamepadInvert(bool isInverted) => storage.SetValue(GamepadInvertKey, isInverted ? 1 : 0);

    public float GetGamepadSensitivity(float defaultValue) => storage.GetFloat(GamepadSensitivityKey, defaultValue);

    public void SetGamepadSensitivity(float scale) => storage.SetValue(GamepadSensitivityKey, scale);

    /// <summary>
    /// A key that is present but holds null counts as not stored.
    /// </summary>
    string? GetText(string key, string? defaultValue) =>
        storage.TryGetValue(key, out var value) && value != null ? value.ToString() : defaultValue;
}
