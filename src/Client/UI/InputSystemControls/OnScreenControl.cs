using Engine.Injection;
using Engine.Input;

namespace Pexa.Client.UI.InputSystemControls;

/// <summary>UI element that acts as a control of an input device. It releases the control when it is hidden.</summary>
public abstract class OnScreenControl : SceneBehaviour
{
    VirtualControl? _control;

    /// <summary>The control that receives the values.</summary>
    public string ControlPath { get; set; } = "";
    public InputDevices? Devices { get; private set; }

    [Inject]
    public void SetDevices(InputDevices devices) => Devices = devices;

    protected void SendValueToControl(Vector2 value)
    {
        if (_control?.Path != ControlPath)
            _control = Devices?.Virtual(ControlPath);
        _control?.Value = value;
    }

    protected override void OnDisabled() => _control?.Value = Vector2.Zero;
}
