/*
 * Keeps the gamepad's camera sensitivity and inversion in a cache between the settings rows, the
 * binding and the stored variables. Initialize fills the cache and has to run before the getters
 * are of use. The setters change only the cache, and Save copies it to the binding and the
 * variables. ResetSettings goes the other way, from the restored binding into the cache and the
 * variables, without waiting for Save.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The settings of the camera control on a gamepad. Changes take effect, and are stored, when
/// <see cref="ISavedSettings.Save"/> is called.
/// </summary>
public interface IGamepadInputActionsSettings : IResetSettings, ISavedSettings
{
    bool GetGamepadInvert();

    /// <summary>The sensitivity in percent of the configured range.</summary>
    int GetGamepadSensitivity();

    void SetGamepadInvert(bool isInverted);
    void SetGamepadSensitivity(int percent);
}

/// <summary>Controls how the right stick turns the camera.</summary>
public sealed class GamepadInputActionsSettings(
    IGamepadInputActionsStorage inputActions,
    IInputActionsVariableStorage variables,
    IAppSettings<SensitivitySettings> sensitivity
) : IGamepadInputActionsSettings
{
    /// <summary>
    /// Held in the scale of the binding, not in percent; Range converts in the getter and the
    /// setter.
    /// </summary>
    float _sensitivityCached;
    bool _invertCached;

    SensitivitySettings.Range Range => sensitivity.Settings.Gamepad;

    public void Initialize()
    {
        // A stored value wins over the binding's own, and is clamped since it can lie outside the
        // configured range.
        _sensitivityCached = Range.Clamp(variables.GetGamepadSensitivity(inputActions.GetGamepadSensitivity().X));
        _invertCached = variables.GetGamepadInvert(inputActions.GetGamepadInvert().X);
        // Puts the stored values into the binding, which would otherwise keep its own until the
        // next Save.
        Save();
    }

    public bool GetGamepadInvert() => _invertCached;

    public int GetGamepadSensitivity() => Range.ToPercent(_sensitivityCached);

    public void SetGamepadInvert(bool isInverted) => _invertCached = isInverted;

    public void SetGamepadSensitivity(int percent) => _sensitivityCached = Range.FromPercent(percent);

    public void Save()
    {
        inputActions.SetGamepadSensitivity(_sensitivityCached);
        variables.SetGamepadSensitivity(_sensitivityCached);
        // One flag drives both axes, which is why X alone is read back.
        inputActions.SetGamepadInvert(_invertCached, _invertCached);
        variables.SetGamepadInvert(_invertCached);
    }

    public void ResetSettings()
    {
        inputActions.Reset();
        // The cache has to follow the reset, or the next Save would write the old values back.
        _invertCached = inputActions.GetGamepadInvert().X;
        _sensitivityCached = inputActions.GetGamepadSensitivity().X;
        variables.SetGamepadInvert(_invertCached);
        variables.SetGamepadSensitivity(_sensitivityCached);
    }
}
