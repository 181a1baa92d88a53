using Engine.Input;
using Pexa.Client.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>Switches the player's controls off while something covers the match: a
/// loading screen, the settings or the wheel.</summary>
/// <param name="controlsBlocker">True while all controls are blocked.</param>
/// <param name="characterControlsBlocker">True while the hero can't be controlled.</param>
public sealed class CoreControlsManager(
    PexaInputControls controls,
    IInputDeviceDetector devices,
    IObservable<bool> controlsBlocker,
    IObservable<bool> characterControlsBlocker
)
{
    public enum State
    {
        Main,
        ScrollWheel,

        /// <summary>The wheel is closed, but the stick that chose a cell is still held. Until its
        /// release it must not turn the camera.</summary>
        AfterScrollWheel,
    }

    State _state;
    bool _movementDisabled;
    bool _inputBlocked;
    bool _characterInputBlocked;

    bool IsStickHeld =>
        devices.CurrentDeviceType.Value is InputDeviceType.Xbox or InputDeviceType.PlayStation
        && controls.UI.RightStickAxis.IsPressed;

    public IDisposable Enable() =>
        new CompositeDisposable(
            Streams.EveryFrame.Subscribe(_ => WatchReleases()),
            controlsBlocker.Subscribe(isBlocked =>
            {
                _inputBlocked = isBlocked;
                Apply();
            }),
            characterControlsBlocker.Subscribe(isBlocked =>
            {
                _characterInputBlocked = isBlocked;
                Apply();
            })
        );

    public void SetState(State state)
    {
        if (state == _state)
            return;
        _state = state;
        Apply();
    }

    public void WheelShow() => SetState(State.ScrollWheel);

    public void WheelHide()
    {
        if (_state == State.ScrollWheel)
            SetState(IsStickHeld ? State.AfterScrollWheel : State.Main);
    }

    /// <summary>Ignores movement until its keys are released, because running would end the taunt at once.</summary>
    public void OnCallTaunt()
    {
        if (!controls.Movement.Move.IsPressed)
            return;
        controls.Movement.Move.Disable();
        _movementDisabled = true;
    }

    void WatchReleases()
    {
        if (_state == State.AfterScrollWheel && !IsStickHeld)
            SetState(State.Main);
        if (_movementDisabled && !controls.Movement.Move.IsActuated)
        {
            _movementDisabled = false;
            Apply();
        }
    }

    void Apply()
    {
        if (_inputBlocked)
        {
            controls.Disable();
            return;
        }

        controls.Enable();
        if (_characterInputBlocked)
        {
            controls.Movement.Disable();
            controls.Combat.Disable();
            controls.Inventory.Disable();
        }
        else if (_state != State.Main)
            controls.Movement.FreeLook.Disable();
        if (_movementDisabled)
            controls.Movement.Move.Disable();
    }
}
