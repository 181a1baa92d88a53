/*
 * Listens for one server event and fails if it doesn't come in time. The event goes to
 * HandleJoinZone, where the subclass reports success or failure.
 */
namespace Kestro.Networking;

/// <summary>Waits until the server lets the player join. Subclasses interpret the server's answer.</summary>
public abstract class JoinZoneNetworkStateBase<TEvent>(
    TEvent joinZoneCMD,
    float timeoutSeconds,
    INetworkEventsBroadcaster<TEvent> broadcaster
) : TCPNetworkState
    where TEvent : ServerEvent
{
    readonly StateTimer _timer = new();

    protected INetworkEventsBroadcaster<TEvent> Broadcaster { get; } = broadcaster;

    protected override void TCPStart(object? data)
    {
        Broadcaster.addEventListener(joinZoneCMD, OnJoinZone);
        _timer.Start(timeoutSeconds, () => OnFail("OnJoinZoneTimeout"));
    }

    void OnJoinZone(NetworkEvent e)
    {
        // Stopped before the subclass takes over, so the time limit covers only the wait for the
        // answer. From here on the subclass must report a result itself.
        _timer.Stop();
        HandleJoinZone(e);
    }

    protected abstract void HandleJoinZone(NetworkEvent e);

    protected override void TCPCleanup()
    {
        _timer.Stop();
        Broadcaster.removeEventListener(joinZoneCMD, OnJoinZone);
    }
}
