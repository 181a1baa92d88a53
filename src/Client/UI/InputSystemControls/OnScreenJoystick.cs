using System.Numerics;
using Engine.Hosting;
using Engine.UI;

namespace Pexa.Client.UI.InputSystemControls;

/// <summary>Passes the direction of the stick on the same object to its control.</summary>
public sealed class OnScreenJoystick : OnScreenControl, IPointerTarget
{
    const float AlmostZero = 9.9999994e-11f;

    bool isHeldOut;

    public ScreenStick? _joystick;

    protected override void OnAwake() => _joystick ??= Object.Get<ScreenStick>();

    protected override void OnFrame(in FrameTime time)
    {
        var direction = (_joystick ??= Object.Get<ScreenStick>())?.Direction ?? Vector2.Zero;
        var isOut = direction.LengthSquared() >= AlmostZero;
        // Back in the middle without being let go: the hero must not run on.
        if (isOut || isHeldOut)
            SendValueToControl(isOut ? direction : Vector2.Zero);
        isHeldOut = isOut;
    }

    public void OnPointerUp(in PointerEvent pointer) => SendValueToControl(Vector2.Zero);
}
