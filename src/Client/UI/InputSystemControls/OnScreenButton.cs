using Engine.UI;

namespace Pexa.Client.UI.InputSystemControls;

/// <summary>Presses its control while a finger is on it.</summary>
public sealed class OnScreenButton : OnScreenControl, IPointerDown, IPointerUp
{
    public void OnPointerDown(PointerData pointer) => SendValueToControl(Vector2.UnitX);

    public void OnPointerUp(PointerData pointer) => SendValueToControl(Vector2.Zero);
}
