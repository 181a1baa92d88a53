/*
 * Hands the current and minimal version announced by the server to the request inspector, and
 * ignores an event whose message can't be read.
 */
namespace Pexa.Meta.Network;

public sealed class UpdateVersionEventHandler(
    INetworkEventsBroadcaster<MSP.Event> events,
    RequestVersionInspector inspector
) : EventHandler(events, MSP.Event.UPDATE_VERSION_EVENT)
{
    protected override void OnEvent(NetworkEvent e)
    {
        if (e.getExtensible<quibDTO.UpdateVersion>() is not { } update)
            return;
        Log.Info($"[Update version] {update.Current}, min = {update.Minimal}");
        inspector.SetUpdateVersion(update);
    }
}
