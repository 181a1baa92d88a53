using System.Reactive;
using Google.Protobuf;
using Kestro.Mediator;
using Pexa.Meta.State;

namespace Pexa.Meta.Network;

/// <summary>Changes the player at once, and queues a request that the server replays. An invalid command does nothing
/// and isn't reported.</summary>
public abstract class OfflineCommandHandler<T>(IOfflineModificationCommitter committer, PlayerState playerState)
    : CommandHandler<T, Unit>
    where T : IRequest<Unit>
{
    public override Unit Handle(T request)
    {
        var state = playerState.State;
        if (!Validate(request, state))
            return Unit.Default;
        var newState = playerState.CloneStateForMutation();
        Handle(request, newState);
        Publish(request, newState, state);
        return Unit.Default;
    }

    protected abstract bool Validate(T request, Player state);

    protected abstract void Handle(T request, Player newState);

    /// <param name="state">The player's state before the change.</param>
    protected abstract MSP.Request GetOfflineRequest(T request, Player state, out IMessage message);

    protected void Publish(T request, Player newState, Player state)
    {
        var name = GetOfflineRequest(request, state, out var message);
        committer.Commit(name, message, newState);
        playerState.PublishState(newState);
    }
}
