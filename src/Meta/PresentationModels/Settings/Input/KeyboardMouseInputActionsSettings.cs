using Engine.Input;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>The actions whose keys can be shown. The directions are named like the parts of their binding.</summary>
public enum ShownInputAction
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

public interface IKeyboardMouseInputActionsSettings : IResetSettings
{
    /// <summary>What its picture is found by.</summary>
    string? GetKeyboardKey(ShownInputAction action);

    /// <summary>From 1 to 100.</summary>
    int GetMouseSensitivity();
    void SetMouseSensitivity(int percent);
}

/// <summary>How the mouse turns the camera. Each change goes into the binding and is stored.</summary>
public sealed class KeyboardMouseInputActionsSettings(ICommonInputProvider input, IKeyRoutingVariableStorage storage)
    : IKeyboardMouseInputActionsSettings,
        IInitializable
{
    const string ScaleKey = "smse";

    readonly InputBinding _mouse = input.Controls.Movement.FreeLook.BindingAt("<Mouse>/delta");

    float AuthoredScale => _mouse.Authored(PreprocessorType.ScaleVector2);
    float Scale => Math.Clamp(storage.GetFloat(ScaleKey, AuthoredScale), 0.01f, 1);

    public void Initialize() => _mouse.SetPreprocessorParams(PreprocessorType.ScaleVector2, $"x={Scale},y={Scale}");

    public int GetMouseSensitivity() => (int)MathF.Round(Scale * 100);

    public void SetMouseSensitivity(int percent) => Store(percent / 100f);

    public void ResetSettings() => Store(AuthoredScale);

    public string? GetKeyboardKey(ShownInputAction action) => BindingOf(action)?.DisplayText.Replace(" ", "");

    void Store(float scale)
    {
        storage.SetValue(ScaleKey, scale);
        Initialize();
    }

    InputBinding? BindingOf(ShownInputAction action)
    {
        var controls = input.Controls;
        var ofItsOwn = action switch
        {
            ShownInputAction.jump => controls.Movement.Jump,
            ShownInputAction.slide => controls.Movement.Slide,
            ShownInputAction.sprint => controls.Movement.Sprint,
            ShownInputAction.crouch => controls.Movement.Crouch,
            ShownInputAction.walk => controls.Movement.Walk,
            ShownInputAction.hit => controls.Combat.Tap,
            ShownInputAction.drop => controls.Inventory.DropPickUp,
            _ => null,
        };
        return ofItsOwn != null
            ? ofItsOwn.BindingIn(nameof(UiControlScheme.KeyboardMouse))
            : controls.Movement.Move.Bindings.FirstOrDefault(part =>
                part.IsPartOfComposite && part.Name == action.ToString()
            );
    }
}
