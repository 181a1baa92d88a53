using System.Numerics;
using Engine.Input;
using Engine.Scenes;

namespace Pexa.Client.UI.InputSystemControls;

/// <summary>Something on the screen that acts as a control of a device.</summary>
public abstract class OnScreenControl : SceneBehaviour
{
    VirtualControl? control;

    /// <summary>The control that receives the values.</summary>
    public string _controlPath = "";
    public InputDevices? Devices;

    protected void SendValueToControl(Vector2 value)
    {
        if (control?.Path != _controlPath)
            control = Devices?.Virtual(_controlPath);
        if (control != null)
            control.Value = value;
    }
}
