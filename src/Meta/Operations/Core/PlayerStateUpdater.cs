using Kestro.Mediator;
using Pexa.Meta.Network;

namespace Pexa.Meta.Operations;

/// <summary>Replaces the player's state by the one that the server sends at each login.</summary>
public sealed class PlayerStateUpdater(PexaNetworkChainObserver observer, IMediator mediator) : IDisposable
{
    readonly IDisposable _subscription = observer.PlayerReceived.Subscribe(player =>
        mediator.Dispatch(new StateCommand.UpdatePlayer(player.PrimaryPlayer))
    );

    public void Dispose() => _subscription.Dispose();
}
