/*
 * Adds supervision of the connection to a state. The sealed Start, Cleanup and Stop do the common
 * work and call TCPStart, TCPCleanup and TCPStop, which subclasses override. SetEventListener or
 * SetConnection must be called before Start, as TCPNetworkStateFactory does.
 */
namespace Kestro.Networking;

/// <summary>State that needs the connection. It fails when the connection is lost, and closes the connection when the
/// chain abandons it.</summary>
public abstract class TCPNetworkState : NetworkStateBase
{
    static readonly ConnectionEvent[] Losses =
    [
        ConnectionEvent.CONNECTION_LOST,
        ConnectionEvent.SOCKET_ERROR,
        ConnectionEvent.LOGOUT,
    ];

    protected EventListener<ConnectionEvent> EventListener { get; private set; } = null!;

    public virtual void SetEventListener(EventListener<ConnectionEvent> eventListener) => EventListener = eventListener;

    public sealed override void Start(object? data)
    {
        // Registered before TCPStart, so that a loss during the subclass's own start is noticed.
        EventListener.addEventListener(Losses, OnConnectionError);
        TCPStart(data);
    }

    public sealed override void Cleanup()
    {
        foreach (var loss in Losses)
            EventListener.removeEventListener(loss, OnConnectionError);
        TCPCleanup();
    }

    public sealed override void Stop() => TCPStop();

    protected abstract void TCPStart(object? data);

    /// <summary>
    /// Runs only when the chain abandons the state; after a success the connection stays open for
    /// the next one. Override it to keep the connection in both cases.
    /// </summary>
    protected virtual void TCPStop() => Disconnect();

    protected virtual void TCPCleanup() { }

    void OnConnectionError(CallEventArgsBase<ConnectionEvent> e) => OnFail($"TCP Connection error: {e.Event}");
}

public abstract class TCPNetworkState<TRequest, TEvent> : TCPNetworkState
    where TRequest : ServerRequest
    where TEvent : ServerEvent
{
    protected INetworkConnection<TRequest, TEvent> Connection { get; private set; } = null!;

    /// <summary>
    /// Also sets the event listener, so a separate call to SetEventListener isn't needed.
    /// </summary>
    public void SetConnection(INetworkConnection<TRequest, TEvent> connection)
    {
        Connection = connection;
        SetEventListener(connection.OnConnectionEvent);
    }
}
