namespace Kestro.Networking;

/// <summary>Base of objects whose resources are released only once, even if they are disposed several times.</summary>
public abstract class SafeDisposable : IDisposable
{
    bool _disposed;

    public void Dispose()
    {
        if (_disposed)
            return;
        DisposeManagedEssential();
        DisposeManaged();
        _disposed = true;
        GC.SuppressFinalize(this);
    }

    protected abstract void DisposeManagedEssential();

    protected virtual void DisposeManaged() { }
}

/// <summary>Listens to one event of the server from its creation until it is disposed.</summary>
public abstract class EventHandler<T, TEvent, TResponse> : SafeDisposable
    where T : INetworkEventsBroadcaster<TEvent>
    where TEvent : ServerEvent
    where TResponse : class, IMessage
{
    readonly NetworkProtocolEventDefinition<TEvent> _eventName;

    protected EventHandler(T connection, NetworkProtocolEventDefinition<TEvent> eventName)
    {
        eventName.AlarmIncorrectType<TResponse>();
        Connection = connection;
        _eventName = eventName;
        connection.addEventListener(eventName.Event, OnEventHappened);
    }

    protected T Connection { get; }

    protected abstract void OnEvent(TResponse? eventData);

    void OnEventHappened(NetworkEvent e) => OnEvent(e.getExtensible<TResponse>());

    protected override void DisposeManagedEssential() =>
        Connection.removeEventListener(_eventName.Event, OnEventHappened);
}
