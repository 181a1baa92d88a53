using Engine.Input;
using Pexa.Client.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>How the binding of the right stick changes what the stick says.</summary>
public interface IGamepadInputActionsStorage
{
    /// <param name="deadzone">Below X the stick rests; from Y on it is fully pushed.</param>
    void SetGamepadDeadzone(Vector2 deadzone);

    void SetGamepadInvert(bool invertX, bool invertY);
    Vector2 GetGamepadDeadzone();
    (bool X, bool Y) GetGamepadInvert();
    Vector2 GetGamepadSensitivity();
    void SetGamepadSensitivity(float scale);

    /// <summary>Back to what was authored.</summary>
    void Reset();
}

public sealed class GamepadInputActionsStorage(PexaInputControls controls)
    : BaseInputActionsStorage,
        IGamepadInputActionsStorage
{
    const string GAMEPAD_RIGHTSTICK_PATH = "<Gamepad>/rightStick";

    InputAction Look => controls.Movement.FreeLook;

    public void SetGamepadDeadzone(Vector2 deadzone) =>
        Set(PreprocessorType.StickDeadzone, $"min={deadzone.X},max={deadzone.Y}");

    public void SetGamepadInvert(bool invertX, bool invertY) =>
        Set(PreprocessorType.InvertVector2, $"invertX={invertX},invertY={invertY}");

    public Vector2 GetGamepadDeadzone() => Get(PreprocessorType.StickDeadzone);

    public (bool X, bool Y) GetGamepadInvert()
    {
        var flags = Get(PreprocessorType.InvertVector2);
        return (flags.X == 1, flags.Y == 1);
    }

    public Vector2 GetGamepadSensitivity() => Get(PreprocessorType.ScaleVector2);

    public void SetGamepadSensitivity(float scale) => Set(PreprocessorType.ScaleVector2, $"x={scale},y={scale}");

    public void Reset()
    {
        ResetPreprocessorParams(Look, GAMEPAD_RIGHTSTICK_PATH, PreprocessorType.InvertVector2);
        ResetPreprocessorParams(Look, GAMEPAD_RIGHTSTICK_PATH, PreprocessorType.ScaleVector2);
    }

    Vector2 Get(PreprocessorType type) => GetPreprocessorParams(Look, GAMEPAD_RIGHTSTICK_PATH, type);

    void Set(PreprocessorType type, FormattableString arguments) =>
        SetPreprocessorParams(Look, GAMEPAD_RIGHTSTICK_PATH, type, FormattableString.Invariant(arguments));
}
