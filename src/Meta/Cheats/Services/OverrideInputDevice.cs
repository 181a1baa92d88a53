/*
 * Makes the detector, the screen helper and the cursor behave as on another platform or device.
 * The constructor applies the choices stored in the prefs, and Execute applies the current fields
 * and then stores or deletes them. Both use OverridePlatform and OverrideDevice, where null stands
 * for no override.
 */
using Pexa.Meta.Platform.MetaInputService;

namespace Pexa.Meta.Cheats;

/// <summary>Simulates another platform or input device. If the choice is saved, it is applied again in every
/// scene.</summary>
[ExecutableCommand("User/OverridePlatformAndDevice")]
public sealed class OverrideInputDevice : ConsoleCommand
{
    public enum Platform
    {
        Mobile,
        NotMobile,
    }

    const string PlatformKey = "input_override_platform";
    const string DeviceKey = "input_override_device";
    /// <summary>
    /// An extra entry in both lists that is no enum name. Execute turns it into null, and
    /// SaveChoice into the deletion of the key.
    /// </summary>
    const string Clear = "Clear";

    [Variable("Device", Dropdown = nameof(GetDevices))]
    public string device = "";

    [Variable("Platform", Dropdown = nameof(GetPlatform))]
    public string platform = "";

    [Variable("Show cursor on mobile platform")]
    public bool showCursorOnMobilePlatform;

    [Variable("Save to prefs")]
    public bool save;

    readonly IInputDeviceDetector _detector;
    readonly IScreenUtils _screen;
    readonly ICursorStateProvider _cursor;
    readonly PlayerPrefsBase _prefs;

    public OverrideInputDevice(
        IInputDeviceDetector detector,
        IScreenUtils screen,
        ICursorStateProvider cursor,
        PlayerPrefsBase prefs
    )
    {
        // The fields must be set before the overrides below, which use them.
        _detector = detector;
        _screen = screen;
        _cursor = cursor;
        _prefs = prefs;
        if (Enum.TryParse(prefs.GetString(PlatformKey), out Platform savedPlatform))
            OverridePlatform(savedPlatform);
        if (Enum.TryParse(prefs.GetString(DeviceKey), out InputDeviceType savedDevice))
            OverrideDevice(savedDevice);
    }

    public string[] GetDevices() => [.. Enum.GetNames<InputDeviceType>(), Clear];

    public string[] GetPlatform() => [.. Enum.GetNames<Platform>(), Clear];

    public override void Execute()
    {
        // Enum.Parse throws on an empty string, so a platform has to be selected, if only "Clear".
        OverridePlatform(platform == Clear ? null : Enum.Parse<Platform>(platform));
        SaveChoice(PlatformKey, platform);
        // Must run before the choice is saved, because OverrideDevice reads the previously saved
        // device from the prefs in order to remove it.
        OverrideDevice(device == Clear ? null : Enum.Parse<InputDeviceType>(device));
        SaveChoice(DeviceKey, device);
    }

    void OverridePlatform(Platform? chosen)
    {
        var isMobile = chosen == Platform.Mobile;
        _detector.OverridePlatform(isMobile);
        // Without an override the screen helper gets the device's real value. Otherwise Mobile
        // gives true and NotMobile false.
        _screen.OverridePlatform(chosen == null ? Device.IsMobile : isMobile);
        if (chosen == null)
            _cursor.ForceShowCursor(false);
        else if (isMobile && showCursorOnMobilePlatform)
            _cursor.ForceShowCursor(true);
    }

    void OverrideDevice(InputDeviceType? chosen)
    {
        if (Enum.TryParse(_prefs.GetString(DeviceKey), out InputDeviceType saved))
            _detector.RemoveDeviceDebug(saved);
        if (chosen is { } type)
            _detector.OverrideDeviceDebug(type);
        // Detection is on only without an override, so that it does not compete with the forced
        // device.
        _detector.DetectionState = chosen == null;
    }

    /// <summary>
    /// "Clear" deletes the key even if saving is off. Any other choice is written only if saving is
    /// on; otherwise an earlier saved choice stays and is applied next time.
    /// </summary>
    void SaveChoice(string key, string choice)
    {
        if (choice == Clear)
            _prefs.DeleteKey(key);
        else if (save)
            _prefs.SetString(key, choice);
        _prefs.Save();
    }
}
