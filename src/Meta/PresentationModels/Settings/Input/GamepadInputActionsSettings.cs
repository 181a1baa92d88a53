using Engine.Input;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

public interface IGamepadInputActionsSettings : IResetSettings
{
    bool GetGamepadInvert();
    void SetGamepadInvert(bool isInverted);

    /// <summary>In percent of the configured range.</summary>
    int GetGamepadSensitivity();
    void SetGamepadSensitivity(int percent);
}

/// <summary>How the right stick turns the camera. Each change goes into the binding and is stored.</summary>
public sealed class GamepadInputActionsSettings(
    ICommonInputProvider input,
    IKeyRoutingVariableStorage storage,
    IAppSettings<SensitivitySettings> sensitivity
) : IGamepadInputActionsSettings, IInitializable
{
    const string ScaleKey = "sgmp";
    const string InvertKey = "igmp";

    readonly InputBinding _stick = input.Controls.Movement.FreeLook.BindingAt("<Gamepad>/rightStick");

    SensitivitySettings.Range Range => sensitivity.Settings.Gamepad;
    float Scale => Math.Clamp(storage.GetFloat(ScaleKey, AuthoredScale), Range.Min, Range.Max);
    float AuthoredScale => _stick.Authored(PreprocessorType.ScaleVector2);
    bool AuthoredInvert => _stick.Authored(PreprocessorType.InvertVector2) == 1;

    public void Initialize() => Apply();

    public bool GetGamepadInvert() => storage.GetBool(InvertKey, AuthoredInvert);

    public int GetGamepadSensitivity() =>
        Range.Min == Range.Max ? 0 : (int)MathF.Round(100 * (Scale - Range.Min) / (Range.Max - Range.Min));

    public void SetGamepadInvert(bool isInverted)
    {
        storage.SetValue(InvertKey, isInverted);
        Apply();
    }

    public void SetGamepadSensitivity(int percent)
    {
        storage.SetValue(ScaleKey, float.Lerp(Range.Min, Range.Max, percent / 100f));
        Apply();
    }

    public void ResetSettings()
    {
        storage.SetValue(ScaleKey, AuthoredScale);
        SetGamepadInvert(AuthoredInvert);
    }

    void Apply()
    {
        var isInverted = GetGamepadInvert();
        _stick.SetPreprocessorParams(PreprocessorType.ScaleVector2, $"x={Scale},y={Scale}");
        _stick.SetPreprocessorParams(PreprocessorType.InvertVector2, $"invertX={isInverted},invertY={isInverted}");
    }
}
