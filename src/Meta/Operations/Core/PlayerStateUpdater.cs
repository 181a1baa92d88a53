using Kestro.Mediator;
using Pexa.Meta.Network;

namespace Pexa.Meta.Operations;

/// <summary>Each player that the server sends at a login becomes the state.</summary>
public sealed class PlayerStateUpdater(PexaNetworkChainObserver observer, IMediator mediator) : IDisposable
{
    readonly IDisposable _subscription = observer.PlayerReceived.Subscribe(player =>
        mediator.Dispatch(new StateCommand.UpdatePlayer(player.PrimaryPlayer))
    );

    public void Dispose() => _subscription.Dispose();
}
