using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;

namespace Pexa.Meta.PresentationModels;

/// <summary>How fingers play. Layouts are stored as they are set; sensitivity and modes with <see cref="ISavedSettings.Save"/>.</summary>
public interface IMobileGameSettings : ISavedSettings
{
    /// <summary>Of the chosen layout, with an entry for every control.</summary>
    TransformTable ControlsTransform { get; }

    OpacityTable ControlsOpacity { get; }
    int CurrentTransformPresetIndex { get; set; }
    int CurrentOpacityPresetIndex { get; set; }

    /// <summary>His own layout becomes like the default one.</summary>
    void ResetCustomControls();

    void SetCustomControlsTransform(TransformTable table);
    void SetCustomControlsOpacity(OpacityTable table);

    /// <summary>Chooses the default layout; his own stays.</summary>
    void ResetControlPresets();

    void ResetSensitivity();

    /// <summary>What is stored, in percent of the configured range.</summary>
    int GetSensitivity();

    void SetSensitivity(int percent);
    JoystickMode JoystickMode { get; set; }
    ButtonControlMode ButtonControlMode { get; set; }

    /// <summary>At once, and with each change.</summary>
    IObservable<ButtonControlMode> ButtonControlModeObservable { get; }

    IObservable<JoystickMode> JoystickModeObservable { get; }
}

public static class MobileGameSettingsExtensions
{
    /// <summary>The index after the last preset stands for the player's own layout.</summary>
    public static void ChooseCustomControls(this IMobileGameSettings settings, UiControlsSettingsConfig config)
    {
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
) : IMobileGameSettings, IInitializable
{
    readonly ReactiveProperty<JoystickMode> _joystickMode = new();
    readonly ReactiveProperty<ButtonControlMode> _buttonControlMode = new();
    float _sensitivityCached;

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
    float StoredScale => Range.Clamp(storage.GetTouchSensitivity(inputActions.GetSensitivity().X));

    public void Initialize()
    {
        _sensitivityCached = StoredScale;
        JoystickMode = storage.GetJoystickMode(JoystickMode.Static);
        ButtonControlMode = storage.GetButtonControlMode(ButtonControlMode.Static);
        Save();
    }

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
        _sensitivityCached = inputActions.GetSensitivity().X;
        Save();
    }

    public int GetSensitivity() => Range.ToPercent(StoredScale);

    public void SetSensitivity(int percent) => _sensitivityCached = Range.FromPercent(percent);

    public void Save()
    {
        inputActions.SetSensitivity(_sensitivityCached);
        storage.SetThouchSensitivity(_sensitivityCached);
        storage.SetJoystickMode(JoystickMode);
        storage.SetButtonControlMode(ButtonControlMode);
        storage.Save();
    }
}
