namespace Kestro.Networking;

/// <summary>Waits for the server to let the player in. What its word means is the game's to say.</summary>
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
