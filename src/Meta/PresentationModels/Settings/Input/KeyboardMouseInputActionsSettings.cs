namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The settings of keyboard and mouse. Changes take effect, and are stored, when <see cref="ISavedSettings.Save"/> is
/// called.
/// </summary>
public interface IKeyboardMouseInputActionsSettings : IResetSettings, ISavedSettings
{
    /// <summary>The name of the key that is bound to the action, by which its icon is found.</summary>
    string? GetKeyboardKey(InputActionType type);

    /// <summary>The sensitivity in percent, from 1 to 100.</summary>
    int GetMouseSensitivity();

    void SetMouseSensitivity(int percent);
}

/// <summary>Controls how far the mouse turns the camera, and tells which keys are bound.</summary>
public sealed class KeyboardMouseInputActionsSettings(
    IKeyboardMouseInputActionsStorage inputActions,
    IInputActionsVariableStorage variables
) : IKeyboardMouseInputActionsSettings
{
    float _sensitivityCached;

    public void Initialize()
    {
        _sensitivityCached = Math.Clamp(variables.GetMouseSensitivity(inputActions.GetMouseSensitivity().X), 0.01f, 1);
        Save();
    }

    public string? GetKeyboardKey(InputActionType type)
    {
        switch (type)
        {
            case InputActionType.left or InputActionType.right or InputActionType.up or InputActionType.down:
                return variables.GetKeyboardKey(type, inputActions.GetMoveKey(type));
            case >= InputActionType.jump and <= InputActionType.drop:
                var showsInteraction = type == InputActionType.drop;
                var key = inputActions.GetKey(type, nameof(UiControlScheme.KeyboardMouse), !showsInteraction);
                return variables.GetKeyboardKey(type, key?.Replace(" ", ""));
            default:
                Log.Error($"Cant find input action for {type}");
                return null;
        }
    }

    public int GetMouseSensitivity() => (int)MathF.Round(_sensitivityCached * 100);

    public void SetMouseSensitivity(int percent) => _sensitivityCached = percent / 100f;

    public void Save()
    {
        inputActions.SetMouseSensitivity(new(_sensitivityCached));
        variables.SetMouseSensitivity(_sensitivityCached);
    }

    public void ResetSettings()
    {
        inputActions.Reset();
        _sensitivityCached = inputActions.GetMouseSensitivity().X;
        variables.SetMouseSensitivity(_sensitivityCached);
    }
}
