namespace Kestro.Networking;

public interface INetworkConnectionState
{
    event Action? OnNetworkEstablished;

    /// <summary>Raised with the reason when the connection is lost.</summary>
    event Action<string>? OnNetworkCutoff;

    Type? GetCurrentStateType();
    bool IsNetworkEstablished();
}

public interface INetworkConnection
{
    EventListener<ConnectionEvent> OnConnectionEvent { get; }
    void UpdateNetwork();
}

/// <summary>Connection to the meta server for the whole game.</summary>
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
