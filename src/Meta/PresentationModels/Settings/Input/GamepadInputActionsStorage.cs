using Engine.Input;
using Pexa.Client.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>Reads and changes how the binding of the right stick processes the stick's values.</summary>
public interface IGamepadInputActionsStorage
{
    /// <param name="deadzone">
    /// X is the deflection below which the stick counts as centred, Y the one from which it counts as fully pushed.
    /// </param>
    void SetGamepadDeadzone(Vector2 deadzone);

    void SetGamepadInvert(bool invertX, bool invertY);
    Vector2 GetGamepadDeadzone();
    (bool X, bool Y) GetGamepadInvert();
    Vector2 GetGamepadSensitivity();
    void SetGamepadSensitivity(float scale);

    /// <summary>Restores the original processors of the binding.</summary>
    void Reset();
}

public sealed class GamepadInputActionsStorage(PexaInputControls controls)
    : BaseInputActionsStorage,
        IGamepadInputActionsStorage
{
    const string GAMEPAD_RIGHTSTICK_PATH = "<Gamepad>/rightStick";

    InputAction CameraAction => controls.Movement.FreeLook;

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
        ResetPreprocessorParams(CameraAction, GAMEPAD_RIGHTSTICK_PATH, PreprocessorType.InvertVector2);
        ResetPreprocessorParams(CameraAction, GAMEPAD_RIGHTSTICK_PATH, PreprocessorType.ScaleVector2);
    }

    Vector2 Get(PreprocessorType type) => GetPreprocessorParams(CameraAction, GAMEPAD_RIGHTSTICK_PATH, type);

    void Set(PreprocessorType type, FormattableString arguments) =>
        SetPreprocessorParams(CameraAction, GAMEPAD_RIGHTSTICK_PATH, type, FormattableString.Invariant(arguments));
}
