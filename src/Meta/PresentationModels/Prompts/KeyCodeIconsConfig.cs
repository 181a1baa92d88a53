using Engine.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>The icons of keyboard keys and gamepad buttons.</summary>
public sealed record KeyCodeIconsConfig(
    Dictionary<InputDeviceType, KeyCodeIconsConfig.PlatformIcons> Devices,
    Dictionary<DecorativeKey, string> DecorativeKeys
)
{
    /// <summary>
    /// The prefix of a path that names no sprite: the view draws a key cap and writes the rest of the path on it.
    /// </summary>
    public const string KeyCap = "cap:";

    /// <summary>
    /// The path of a key's icon. A keyboard key without an icon gets a key cap with its name, or with the letter that
    /// the player's keyboard has there. A gamepad button without an icon is logged as an error, and the path is empty.
    /// </summary>
    public string GetKeyImagePath(string? key, bool blackColor, InputDeviceType deviceType, InputDevices devices)
    {
        var icons =
            Devices.GetValueOrDefault(deviceType)
            ?? throw new ArgumentOutOfRangeException(nameof(deviceType), deviceType, null);
        var name = key?.ToLowerInvariant() ?? "";
        if (deviceType == InputDeviceType.KeyboardMouse && Keys.TryParse(name, out var place))
            if (devices.LetterOf(place) is { } letter)
                return KeyCap + letter;
        var black = blackColor ? icons.Black?.GetValueOrDefault(name) : null;
        if ((black ?? icons.White.GetValueOrDefault(name)) is { } path)
            return path;
        if (deviceType == InputDeviceType.KeyboardMouse && name.Length > 0)
            return $"{KeyCap}{char.ToUpperInvariant(key![0])}{key[1..]}";
        Log.Once(
            LogLevel.Error,
            $"[PromptButtons] There is no icon for key {key}, black {blackColor}, device {deviceType}"
        );
        return "";
    }

    public string GetDecorativeKeyIcon(DecorativeKey key)
    {
        if (DecorativeKeys.TryGetValue(key, out var name))
            return name.ToLowerInvariant();
        Log.Error($"Can't find decorative key icon name for {key} in KeyCodeIconsConfig");
        return "";
    }

    /// <summary>The icons of one device: paths of sprites, by the lower-case names of the controls.</summary>
    /// <param name="Black">Dark variants for bright buttons, for those icons that need one.</param>
    public sealed record PlatformIcons(Dictionary<string, string> White, Dictionary<string, string>? Black = null);
}
