namespace Pexa.Meta.PresentationModels;

/// <summary>The pictures of keys and of the buttons of pads.</summary>
public sealed record KeyCodeIconsConfig(
    Dictionary<InputDeviceType, KeyCodeIconsConfig.PlatformIcons> Devices,
    Dictionary<DecorativeKey, string> DecorativeKeys
)
{
    /// <summary>A path that begins so is no sprite: the view writes the rest on a key cap.</summary>
    public const string KeyCap = "cap:";

    /// <summary>A key of the keyboard that is not listed gets a cap with its name. Empty, and reported, for a button without a picture.</summary>
    public string GetKeyImagePath(string? key, bool blackColor, InputDeviceType deviceType)
    {
        var icons =
            Devices.GetValueOrDefault(deviceType)
            ?? throw new ArgumentOutOfRangeException(nameof(deviceType), deviceType, null);
        var name = key?.ToLowerInvariant() ?? "";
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

    /// <summary>Paths of sprites, by the lower-case names of the controls.</summary>
    /// <param name="Black">Only for pictures that need another look on a bright button.</param>
    public sealed record PlatformIcons(Dictionary<string, string> White, Dictionary<string, string>? Black = null);
}
