using Engine.Input;
using Pexa.Client.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>Keeps the controls in step with what covers the match: a preloader, the settings or the wheel.</summary>
/// <param name="controlsBlocker">True while nothing may be pressed.</param>
/// <param name="characterControlsBlocker">True while the hero is to stand still.</param>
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

        /// <summary>The stick that chose a cell is still held, and must not throw the camera round.</summary>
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

    /// <summary>Running would end the taunt at once, so a move that is held counts no longer.</summary>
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
    }
}
