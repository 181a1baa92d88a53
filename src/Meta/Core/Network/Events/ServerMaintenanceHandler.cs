/*
 * Keeps a flag that the server is under maintenance: the handler raises it in the checker when the
 * event arrives, and readers query the checker.
 */
namespace Pexa.Meta.Network;

public interface IServerMaintenanceChecker
{
    bool ServerUnderMaintenance { get; }
    void SetServerUnderMaintenance(bool flag);
}

public sealed class ServerMaintenanceChecker : IServerMaintenanceChecker
{
    public bool ServerUnderMaintenance { get; private set; }

    public void SetServerUnderMaintenance(bool flag) => ServerUnderMaintenance = flag;
}

public sealed class ServerMaintenanceHandler(
    INetworkEventsBroadcaster<MSP.Event> events,
    IServerMaintenanceChecker checker
) : EventHandler(events, MSP.Event.SERVER_UNDER_MAINTENANCE)
{
    protected override void OnEvent(NetworkEvent e)
    {
        Log.Info("[SERVER_UNDER_MAINTENANCE]");
        // The event only raises the flag; it stays true until a caller passes false.
        checker.SetServerUnderMaintenance(true);
    }
}
