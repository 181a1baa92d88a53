using Engine.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>The actions whose keys can be shown. Their numbers are stored; the directions are named like the parts of their binding.</summary>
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

/// <summary>How far the mouse turns the camera, and which key does what.</summary>
public interface IKeyboardMouseInputActionsStorage
{
    void SetMouseSensitivity(Vector2 scale);

    /// <summary>Of a direction, such as "w".</summary>
    string? GetMoveKey(InputActionType type);

    /// <summary>Of any other action, as players know the key.</summary>
    /// <param name="ignoreInteraction">Leaves out how it must be pressed.</param>
    string? GetKey(InputActionType type, string scheme, bool ignoreInteraction);

    Vector2 GetMouseSensitivity();

    /// <summary>Back to what was authored.</summary>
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

    InputAction Look => input.Controls.Movement.FreeLook;

    public void SetMouseSensitivity(Vector2 scale) =>
        SetPreprocessorParams(
            Look,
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
        GetPreprocessorParams(Look, MOUSE_DELTA_PATH, PreprocessorType.ScaleVector2);

    public void Reset() => ResetPreprocessorParams(Look, MOUSE_DELTA_PATH, PreprocessorType.ScaleVector2);
}
