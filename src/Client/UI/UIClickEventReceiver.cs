/*
 * Holds a click as a flag that can be polled until it is reset or expires.
 */
namespace Pexa.Client.UI;

public interface IUIClickEventReceiver
{
    void PressSwitchSpectator();
}

/// <summary>Passes a click on to the systems of the same frame.</summary>
public sealed class UIClickEventReceiver : SceneBehaviour, IUIClickEventReceiver
{
    bool _isNew;

    public bool SwitchSpectatorOnThisFrame { get; set; }

    public void PressSwitchSpectator() => SwitchSpectatorOnThisFrame = _isNew = true;

    public void ResetSwitchSpectator() => SwitchSpectatorOnThisFrame = false;

    protected override void OnLateFrame(in FrameTime time)
    {
        // A new press survives the first late frame and is cleared in the second.
        SwitchSpectatorOnThisFrame &= _isNew;
        _isNew = false;
    }
}
