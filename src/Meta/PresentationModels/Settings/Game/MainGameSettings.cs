/*
 * Reads and writes camera shake and language in the account's storage. Initialize passes the
 * stored language to the localization config, and from then on each switch of the language is
 * written back, until Dispose. Camera shake is read from storage on each access.
 */
using Pexa.Client.Bootstrap;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Platform.Localization;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

public interface IMainGameSettings : IResetSettings
{
    bool IsCameraShakeEnabled { get; }

    void SetCameraShakeState(bool enabled);
}

/// <summary>The settings of camera shake and language. Both are stored with the account.</summary>
public sealed class MainGameSettings(
    IKeyRoutingVariableStorage storage,
    IAppSettings<GameSettings> gameSettings,
    ILocalizationProvider localization,
    ILocalizationConfigProvider localizationConfig
) : IMainGameSettings, ICoreGameSettings, IInitializable, IDisposable
{
    const string CameraShakeKey = "csh";
    const string LanguageKey = "lang";

    /// <summary>
    /// Without a stored choice the preset decides, so a changed preset reaches such players. A
    /// reset stores the default as a choice.
    /// </summary>
    public bool IsCameraShakeEnabled => storage.GetBool(CameraShakeKey, Preset.DefaultValue);
    public float CurrentCameraShakeMultiplier => IsCameraShakeEnabled ? Preset.Multiplier : 0;

    GameSettings.CameraShakePreset Preset => gameSettings.Settings.GetCameraShakePreset();

    public void Initialize()
    {
        var language = (ExtSystemLanguage)storage.GetInt(LanguageKey, (int)localization.Language);
        // A stored number that names no language is ignored, and the current language stays.
        if (Enum.IsDefined(language))
            localizationConfig.Localization.CurrentLanguage.Value = language;
        // Attached after the stored language is applied, so a switch raised directly by that
        // assignment is not written back.
        localization.LanguageSwitched += StoreLanguage;
    }

    public void SetCameraShakeState(bool enabled)
    {
        storage.SetValue(CameraShakeKey, enabled);
        storage.Save();
    }

    /// <summary>Resets the camera shake, but keeps the language.</summary>
    public void ResetSettings() => SetCameraShakeState(Preset.DefaultValue);

    public void Dispose() => localization.LanguageSwitched -= StoreLanguage;

    void StoreLanguage()
    {
        storage.SetValue(LanguageKey, (int)localization.Language);
        storage.Save();
    }
}
