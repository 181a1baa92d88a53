/*
 * Restarts the game after a KICK event, with a notice that depends on the reason.
 */
using Kestro.Networking.Proto;

namespace Pexa.Meta.Network;

public sealed class KickEventHandler(
    INetworkEventsBroadcaster<MSP.Event> events,
    IGameRestartScheduler restartScheduler
) : EventHandler(events, MSP.Event.KICK)
{
    protected override void OnEvent(NetworkEvent e)
    {
        var reason = e.getExtensible<KickEvent>()?.Reason;
        Log.Info($"Kick player reason {reason}");
        // A message that can't be read gives a null reason, which ends in the else branch.
        if (reason == KickReason.Deleted)
            restartScheduler.ScheduleAccountErasedNotify();
        else
            restartScheduler.ScheduleRestartWithErrorNotify("kick_AnotherSessionLogin");
    }
}
