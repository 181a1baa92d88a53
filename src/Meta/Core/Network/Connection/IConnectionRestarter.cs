namespace Pexa.Meta.Network;

public interface IConnectionRestarter
{
    /// <summary>All requests are cancelled, and the chain begins again.</summary>
    /// <param name="withTimeout">After the wait that follows a failure.</param>
    void RestartConnection(string reason, bool withTimeout);
}

public interface IConnectionHolder<TDefinition>
    where TDefinition : INetworkProtocolDefinitionContainer
{
    void Register(SFSConnection<TDefinition> connection);
    void Unregister();
}

public interface INetworkConnectionStateObserver
{
    /// <summary>At once and on each change. A loss may be told more than once.</summary>
    IObservable<bool> NetworkEstablishedAsObservable { get; }
}

public static class NetworkConnectionStateObserverExtensions
{
    /// <summary>One value: now, or as soon as the server can be reached again.</summary>
    public static IObservable<bool> WhenEstablished(this INetworkConnectionStateObserver connection) =>
        connection.NetworkEstablishedAsObservable.Where(isEstablished => isEstablished).Take(1);
}

public interface INetworkConnectionRequestState
{
    /// <summary>The requests on their way that change the player.</summary>
    IReadOnlyReactiveCollection<MSP.Request> StateChangeQuery { get; }

    /// <summary>One of them has no answer yet. While its answer is being applied, it is still listed but not awaited.</summary>
    bool AwaitsStateChange { get; }
}
