using Engine.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The actions whose keys can be displayed. The values are stored, so their order must not change. The four directions
/// are named like the parts of the binding for movement.
/// </summary>
public enum InputActionType
{
    left,
    right,
    up,
    down,
    jump,
    slide,
    sprint,
    crouch,
    walk,
    hit,
    drop,
}

/// <summary>Reads and changes the sensitivity of the mouse, and reads which key triggers an action.</summary>
public interface IKeyboardMouseInputActionsStorage
{
    void SetMouseSensitivity(Vector2 scale);

    /// <summary>The key of a direction, such as "w".</summary>
    string? GetMoveKey(InputActionType type);

    /// <summary>The key of any other action, as it is displayed to players.</summary>
    /// <param name="ignoreInteraction">Whether to leave out how the key has to be pressed, such as "Hold".</param>
    string? GetKey(InputActionType type, string scheme, bool ignoreInteraction);

    Vector2 GetMouseSensitivity();

    /// <summary>Restores the original sensitivity of the binding.</summary>
    void Reset();
}

public sealed class KeyboardMouseInputActionsStorage(ICommonInputProvider input)
    : BaseInputActionsStorage,
        IKeyboardMouseInputActionsStorage
{
    const string MOUSE_DELTA_PATH = "<Mouse>/delta";

    readonly Dictionary<InputActionType, InputAction> _actions = new()
    {
        [InputActionType.up] = input.Controls.Movement.Move,
        [InputActionType.down] = input.Controls.Movement.Move,
        [InputActionType.left] = input.Controls.Movement.Move,
        [InputActionType.right] = input.Controls.Movement.Move,
        [InputActionType.jump] = input.Controls.Movement.Jump,
        [InputActionType.slide] = input.Controls.Movement.Slide,
        [InputActionType.sprint] = input.Controls.Movement.Sprint,
        [InputActionType.crouch] = input.Controls.Movement.Crouch,
        [InputActionType.walk] = input.Controls.Movement.Walk,
        [InputActionType.drop] = input.Controls.Inventory.DropPickUp,
        [InputActionType.hit] = input.Controls.Combat.Tap,
    };

    InputAction CameraAction => input.Controls.Movement.FreeLook;

    public void SetMouseSensitivity(Vector2 scale) =>
        SetPreprocessorParams(
            CameraAction,
            MOUSE_DELTA_PATH,
            PreprocessorType.ScaleVector2,
            FormattableString.Invariant($"x={scale.X},y={scale.Y}")
        );

    public string? GetMoveKey(InputActionType type)
    {
        var part = _actions[type].Bindings.FirstOrDefault(part => part.IsPartOfComposite && part.Name == $"{type}");
        return part?.Path[(part.Path.LastIndexOf('/') + 1)..];
    }

    public string? GetKey(InputActionType type, string scheme, bool ignoreInteraction)
    {
        var binding = _actions[type].BindingIn(scheme);
        var interactions = ignoreInteraction ? "" : binding?.EffectiveInteractions;
        return string.IsNullOrEmpty(interactions) ? binding?.DisplayText : $"{interactions} {binding?.DisplayText}";
    }

    public Vector2 GetMouseSensitivity() =>
        GetPreprocessorParams(CameraAction, MOUSE_DELTA_PATH, PreprocessorType.ScaleVector2);

    public void Reset() => ResetPreprocessorParams(CameraAction, MOUSE_DELTA_PATH, PreprocessorType.ScaleVector2);
}
