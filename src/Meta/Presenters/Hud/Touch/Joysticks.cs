/*
 * Switches touch controls between a calm and an active look. JoystickStateSwitcher reacts to
 * pointer events by itself, and the two sticks drive one through SetState when they are grabbed
 * and released, after their base class has done its part.
 */
namespace Pexa.Meta.Presenters.Hud;

/// <summary>Highlights a touch control while a finger is on it.</summary>
public sealed class JoystickStateSwitcher : UIElementBase, IPointerDown, IPointerUp
{
    public StateSwitcher States { get; set; } = null!;
    public string CalmState { get; set; } = "Calm";
    public string ActiveState { get; set; } = "Active";

    /// <summary>
    /// Nothing is counted, so a pointer event and a grab from the same touch simply pick the same
    /// state twice.
    /// </summary>
    public void SetState(bool active) => States.SwitchState(active ? ActiveState : CalmState);

    public void OnPointerDown(PointerData pointer) => SetState(true);

    public void OnPointerUp(PointerData pointer) => SetState(false);

    protected override void OnStart() => SetState(false);

    /// <summary>
    /// A control that is disabled under a finger may miss the pointer going up and would come back
    /// highlighted.
    /// </summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        SetState(false);
    }
}

/// <summary>A button that also works as a stick while it is held.</summary>
public sealed class ButtonJoystick : Joystick
{
    public JoystickStateSwitcher Look { get; set; } = null!;

    protected override void OnGrabbed(Vector2 screen)
    {
        base.OnGrabbed(screen);
        Look.SetState(true);
    }

    protected override void OnReleased()
    {
        base.OnReleased();
        Look.SetState(false);
    }
}

/// <summary>
/// Repeats the hooks of ButtonJoystick because it has a different base class.
/// </summary>
public sealed class MoveJoystick : FloatingJoystick
{
    public JoystickStateSwitcher Look { get; set; } = null!;

    protected override void OnGrabbed(Vector2 screen)
    {
        base.OnGrabbed(screen);
        Look.SetState(true);
    }

    protected override void OnReleased()
    {
        base.OnReleased();
        Look.SetState(false);
    }
}
