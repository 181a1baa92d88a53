namespace Pexa.Meta.Network;

/// <summary>Hands the connection to the proxy each time that the network chain has become active.</summary>
public sealed class ConnectionHandler(PexaNetworkChainObserver observer, IConnectionHolder<IAProtocolDefinition> holder)
    : IDisposable
{
    readonly IDisposable _subscription = observer.Connected.Subscribe(holder.Register);

    public void Dispose() => _subscription.Dispose();
}
