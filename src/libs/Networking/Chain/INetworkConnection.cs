namespace Kestro.Networking;

public interface INetworkConnectionState
{
    event Action? OnNetworkEstablished;

    /// <summary>With the reason.</summary>
    event Action<string>? OnNetworkCutoff;

    Type? GetCurrentStateType();
    bool IsNetworkEstablished();
}

public interface INetworkConnection
{
    EventListener<ConnectionEvent> OnConnectionEvent { get; }
    void UpdateNetwork();
}

/// <summary>The connection as the whole game sees it.</summary>
public interface INetworkConnection<TRequest, TEvent>
    : INetworkConnection,
        INetworkConnectionState,
        INetworkEventsBroadcaster<TEvent>,
        INetworkRequestsSender<TRequest>,
        IServerTimeProvider
    where TRequest : ServerRequest
    where TEvent : ServerEvent
{
    INetworkProtocolDefinitionContainer<TRequest, TEvent> ProtocolDefinition { get; }
}
