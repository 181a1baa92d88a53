/*
 * Puts the settings of the touch controls behind one interface, over a storage and the input
 * actions. Layout calls go straight to the storage, while the sensitivity and the two modes are
 * held in memory until Save writes them. Initialize has to run before the first Save, since it
 * loads these held values; otherwise Save would overwrite the stored ones with the initial values
 * of the fields.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The settings of the touch controls. Layouts are stored as soon as they are set; the sensitivity and the modes when
/// <see cref="ISavedSettings.Save"/> is called.
/// </summary>
public interface IMobileGameSettings : ISavedSettings
{
    /// <summary>The position and size of every control in the selected layout.</summary>
    TransformTable ControlsTransform { get; }

    OpacityTable ControlsOpacity { get; }
    int CurrentTransformPresetIndex { get; set; }
    int CurrentOpacityPresetIndex { get; set; }

    /// <summary>Replaces the player's own layout by the default one.</summary>
    void ResetCustomControls();

    void SetCustomControlsTransform(TransformTable table);
    void SetCustomControlsOpacity(OpacityTable table);

    /// <summary>Selects the default layout. The player's own layout is kept.</summary>
    void ResetControlPresets();

    void ResetSensitivity();

    /// <summary>The stored sensitivity in percent of the configured range.</summary>
    int GetSensitivity();

    void SetSensitivity(int percent);
    JoystickMode JoystickMode { get; set; }
    ButtonControlMode ButtonControlMode { get; set; }

    /// <summary>The present mode, then each change.</summary>
    IObservable<ButtonControlMode> ButtonControlModeObservable { get; }

    IObservable<JoystickMode> JoystickModeObservable { get; }
}

public static class MobileGameSettingsExtensions
{
    /// <summary>Selects the player's own layout. Its index is the one after the last preset.</summary>
    public static void ChooseCustomControls(this IMobileGameSettings settings, UiControlsSettingsConfig config)
    {
        // The setter writes to the disk even if the index stays the same, hence the comparison.
        // With three presets, at 0 to 2, the player's own layout has index 3.
        if (settings.CurrentTransformPresetIndex != config.TransformPresets.Length)
            settings.CurrentTransformPresetIndex = config.TransformPresets.Length;
        if (settings.CurrentOpacityPresetIndex != config.OpacityPresets.Length)
            settings.CurrentOpacityPresetIndex = config.OpacityPresets.Length;
    }
}

public sealed class MobileGameSettings(
    IMobileSettingsStorage storage,
    IMobileInputActionsStorage inputActions,
    IAppSettings<SensitivitySettings> sensitivity,
    UiControlsSettingsConfig config
) : IMobileGameSettings
{
    /// <summary>
    /// Observers see a new mode at once, before Save has stored it.
    /// </summary>
    readonly ReactiveProperty<JoystickMode> _joystickMode = new();
    readonly ReactiveProperty<ButtonControlMode> _buttonControlMode = new();
    /// <summary>
    /// The sensitivity that the next Save writes, as a scale and not in percent.
    /// </summary>
    float _sensitivityCached;

    /// <summary>
    /// Looked up in the storage at each read. If the player's own layout is selected but lacks a
    /// value for some control, the default preset is returned instead.
    /// </summary>
    public TransformTable ControlsTransform => storage.GetUiFightTransforms;
    public OpacityTable ControlsOpacity => storage.GetUiFightElementsOpacity;

    public int CurrentTransformPresetIndex
    {
        get => storage.GetUiFightTransformElementsIndex();
        set => storage.SetUiFightElementsTransformIndex(value);
    }

    public int CurrentOpacityPresetIndex
    {
        get => storage.GetUiFightOpacityElementsIndex();
        set => storage.SetUiFightElementsOpacityIndex(value);
    }

    public JoystickMode JoystickMode
    {
        get => _joystickMode.Value;
        set => _joystickMode.Value = value;
    }

    public ButtonControlMode ButtonControlMode
    {
        get => _buttonControlMode.Value;
        set => _buttonControlMode.Value = value;
    }

    public IObservable<JoystickMode> JoystickModeObservable => _joystickMode;
    public IObservable<ButtonControlMode> ButtonControlModeObservable => _buttonControlMode;

    SensitivitySettings.Range Range => sensitivity.Settings.Mobile;
    /// <summary>
    /// The sensitivity of the input actions serves as the default for the stored one. The result is
    /// limited to the configured range, whichever of them it comes from.
    /// </summary>
    float StoredScale => Range.Clamp(storage.GetTouchSensitivity(inputActions.GetSensitivity().X));

    /// <summary>
    /// Loads the held values, with Static for a mode that was never stored. The closing Save also
    /// hands the sensitivity to the input actions.
    /// </summary>
    public void Initialize()
    {
        _sensitivityCached = StoredScale;
        JoystickMode = storage.GetJoystickMode(JoystickMode.Static);
        ButtonControlMode = storage.GetButtonControlMode(ButtonControlMode.Static);
        Save();
    }

    /// <summary>
    /// Overwrites the player's own tables but leaves the selected indices alone, so a selected
    /// preset stays in use.
    /// </summary>
    public void ResetCustomControls()
    {
        SetCustomControlsOpacity(config.OpacityPresets[config.DefaultOpacityPresetIndex].Settings);
        SetCustomControlsTransform(config.TransformPresets[config.DefaultTransformPresetIndex].Settings);
    }

    public void SetCustomControlsTransform(TransformTable table) => storage.SetCustomUiFightElementTransform(table);

    public void SetCustomControlsOpacity(OpacityTable table) => storage.SetCustomUiFightElementOpacity(table);

    public void ResetControlPresets() => storage.ResetSettings();

    public void ResetSensitivity()
    {
        inputActions.Reset();
        // Taken after the reset; with the old value still held, Save would undo the reset.
        _sensitivityCached = inputActions.GetSensitivity().X;
        Save();
    }

    /// <summary>
    /// Reads the stored value and not the held one, so a percentage passed to SetSensitivity shows
    /// up here only after Save.
    /// </summary>
    public int GetSensitivity() => Range.ToPercent(StoredScale);

    public void SetSensitivity(int percent) => _sensitivityCached = Range.FromPercent(percent);

    public void Save()
    {
        // Both places get the same scale, so that the input actions and the value read back at the
        // next start agree.
        inputActions.SetSensitivity(_sensitivityCached);
        storage.SetThouchSensitivity(_sensitivityCached);
        storage.SetJoystickMode(JoystickMode);
        storage.SetButtonControlMode(ButtonControlMode);
        storage.Save();
    }
}
