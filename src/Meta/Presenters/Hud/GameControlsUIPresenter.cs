/*
 * Follows two sources that don't affect each other, from OnStart until the element is destroyed.
 * The provider's flag shows or hides all control elements, and the type of the current device
 * picks the state of Switcher.
 */
namespace Pexa.Meta.Presenters.Hud;

/// <summary>Shows sticks and buttons when the game is played by touch, and keys otherwise.</summary>
public sealed class GameControlsUIPresenter : UIElementBase
{
    ICoreUIStateProvider _state = null!;
    IInputDeviceDetector _devices = null!;

    public SceneObject[] ControlElements { get; set; } = [];
    public StateSwitcher Switcher { get; set; } = null!;

    public void SetDependency(ICoreUIStateProvider state, IInputDeviceDetector devices)
    {
        _state = state;
        _devices = devices;
    }

    protected override void OnStart()
    {
        OnDestroyDisposables.Add(
            _state.ShowControls.Subscribe(isShown =>
            {
                foreach (var element in ControlElements)
                    element.Active = isShown;
            })
        );
        // Only Touch gives "Mobile"; whatever else the detector reports gives "PC".
        OnDestroyDisposables.Add(
            _devices.CurrentDeviceType.Subscribe(device =>
                Switcher.SwitchState(device == InputDeviceType.Touch ? "Mobile" : "PC")
            )
        );
    }
}
