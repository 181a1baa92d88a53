using Engine.Input;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;

namespace Pexa.Meta.PresentationModels;

public interface IMobileGameSettings : IResetSettings
{
    /// <summary>Of the chosen layout, with an entry for every control.</summary>
    TransformTable ControlsTransform { get; }

    OpacityTable ControlsOpacity { get; }
    int CurrentTransformPresetIndex { get; set; }
    int CurrentOpacityPresetIndex { get; set; }
    JoystickMode JoystickMode { get; set; }
    ButtonControlMode ButtonControlMode { get; set; }

    /// <summary>At once, and with each change.</summary>
    IObservable<JoystickMode> JoystickModeObservable { get; }

    IObservable<ButtonControlMode> ButtonControlModeObservable { get; }

    /// <summary>Stores it as the player's own layout, and chooses that.</summary>
    void SetCustomControls(TransformTable transforms, OpacityTable opacity);

    /// <summary>His own layout becomes like the default one.</summary>
    void ResetCustomControls();

    /// <summary>In percent of the configured range.</summary>
    int GetSensitivity();

    void SetSensitivity(int percent);
    void Save();
}

/// <summary>How fingers play. Each change acts and is stored at once.</summary>
public sealed class MobileGameSettings(
    IMobileSettingsStorage storage,
    ICommonInputProvider input,
    IAppSettings<SensitivitySettings> sensitivity,
    UiControlsSettingsConfig config
) : IMobileGameSettings, IInitializable
{
    readonly InputBinding _look = input.Controls.Mobile.FreeLook.Bindings[0];
    readonly ReactiveEvent<Unit> _onModeChange = new();

    public TransformTable ControlsTransform =>
        storage.GetUiFightTransformsByIndex(storage.TransformIndex, defaultIfNotExist: true);
    public OpacityTable ControlsOpacity =>
        storage.GetUiFightElementsOpacityByIndex(storage.OpacityIndex, defaultIfNotExist: true);

    public int CurrentTransformPresetIndex
    {
        get => storage.TransformIndex;
        set => storage.TransformIndex = value;
    }

    public int CurrentOpacityPresetIndex
    {
        get => storage.OpacityIndex;
        set => storage.OpacityIndex = value;
    }

    public JoystickMode JoystickMode
    {
        get => storage.JoystickMode;
        set
        {
            storage.JoystickMode = value;
            _onModeChange.Raise();
        }
    }

    public ButtonControlMode ButtonControlMode
    {
        get => storage.ButtonControlMode;
        set
        {
            storage.ButtonControlMode = value;
            _onModeChange.Raise();
        }
    }

    public IObservable<JoystickMode> JoystickModeObservable => Follow(() => JoystickMode);
    public IObservable<ButtonControlMode> ButtonControlModeObservable => Follow(() => ButtonControlMode);

    SensitivitySettings.Range Range => sensitivity.Settings.Mobile;
    float AuthoredScale => _look.Authored(PreprocessorType.Scale);
    float Scale => Math.Clamp(storage.GetTouchSensitivity(AuthoredScale), Range.Min, Range.Max);

    public void Initialize() => ApplySensitivity();

    public void SetCustomControls(TransformTable transforms, OpacityTable opacity)
    {
        storage.SetCustomUiFightElementTransform(transforms);
        storage.SetCustomUiFightElementOpacity(opacity);
        if (CurrentTransformPresetIndex != config.TransformPresets.Length)
            CurrentTransformPresetIndex = config.TransformPresets.Length;
        if (CurrentOpacityPresetIndex != config.OpacityPresets.Length)
            CurrentOpacityPresetIndex = config.OpacityPresets.Length;
    }

    public void ResetCustomControls() =>
        SetCustomControls(
            config.TransformPresets[config.DefaultTransformPresetIndex].Settings,
            config.OpacityPresets[config.DefaultOpacityPresetIndex].Settings
        );

    public int GetSensitivity() =>
        Range.Min == Range.Max ? 0 : (int)MathF.Round(100 * (Scale - Range.Min) / (Range.Max - Range.Min));

    public void SetSensitivity(int percent) => SetScale(float.Lerp(Range.Min, Range.Max, percent / 100f));

    /// <summary>The two modes and his own layout stay.</summary>
    public void ResetSettings()
    {
        SetScale(AuthoredScale);
        storage.ResetSettings();
    }

    public void Save() => storage.Save();

    IObservable<T> Follow<T>(Func<T> mode) =>
        _onModeChange.Prepend(Unit.Default).Select(_ => mode()).DistinctUntilChanged();

    void SetScale(float scale)
    {
        storage.SetThouchSensitivity(scale);
        ApplySensitivity();
    }

    void ApplySensitivity() => _look.SetPreprocessorParams(PreprocessorType.Scale, $"factor={Scale}");
}
