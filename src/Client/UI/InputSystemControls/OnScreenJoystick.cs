using Engine.UI;

namespace Pexa.Client.UI.InputSystemControls;

/// <summary>Sends the direction of the joystick on the same object to its control.</summary>
public sealed class OnScreenJoystick : OnScreenControl
{
    const float AlmostZero = 9.9999994e-11f;

    bool _isHeldOut;

    public Joystick Joystick { get; set; } = null!;

    protected override void OnFrame(in FrameTime time)
    {
        var direction = Joystick.Direction;
        var isOut = direction.LengthSquared() >= AlmostZero;
        // Send zero once when the stick returns to the middle, so that the hero stops.
        if (isOut || _isHeldOut)
            SendValueToControl(isOut ? direction : Vector2.Zero);
        _isHeldOut = isOut;
    }
}
