using Engine.UI;

namespace Pexa.Client.UI.InputSystemControls;

/// <summary>Sends the direction of the joystick on the same object to its control. The control's binding decides how
/// small a push counts as none.</summary>
public sealed class OnScreenJoystick : OnScreenControl, IPointerDown, IPointerUp
{
    const float AlmostZero = 9.9999994e-11f;

    PointerData? _holder;

    public Joystick Joystick { get; set; } = null!;

    public void OnPointerDown(PointerData pointer) => _holder ??= pointer;

    public void OnPointerUp(PointerData pointer)
    {
        if (pointer != _holder)
            return;
        _holder = null;
        SendValueToControl(Vector2.Zero);
    }

    protected override void OnFrame(in FrameTime time)
    {
        if (Joystick.Direction.LengthSquared() >= AlmostZero)
            SendValueToControl(Joystick.Direction);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _holder = null;
    }
}
