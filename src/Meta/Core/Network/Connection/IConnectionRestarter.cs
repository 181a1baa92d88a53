namespace Pexa.Meta.Network;

public interface IConnectionRestarter
{
    /// <summary>Cancels all requests and starts the network chain again.</summary>
    /// <param name="withTimeout">Whether to wait first, as after a failure.</param>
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
    /// <summary>Whether the server can be reached. The stream gives the current value at once and then each change. A
    /// loss may be reported more than once.</summary>
    IObservable<bool> NetworkEstablishedAsObservable { get; }
}

public static class NetworkConnectionStateObserverExtensions
{
    /// <summary>Fires once: at once if the server can be reached, otherwise as soon as it can.</summary>
    public static IObservable<bool> WhenEstablished(this INetworkConnectionStateObserver connection) =>
        connection.NetworkEstablishedAsObservable.Where(isEstablished => isEstablished).Take(1);
}

public interface INetworkConnectionRequestState
{
    /// <summary>The requests that change the player and aren't completed yet.</summary>
    IReadOnlyReactiveCollection<MSP.Request> StateChangeQuery { get; }

    /// <summary>Whether any of these requests has no answer yet. While an answer is being applied, its request is still
    /// in <see cref="StateChangeQuery"/> but no longer awaited.</summary>
    bool AwaitsStateChange { get; }
}
