using System.Reactive;
using Google.Protobuf;
using Kestro.Mediator;
using Pexa.Meta.State;

namespace Pexa.Meta.Network;

/// <summary>Handles an offline change that waits until no request that changes the player is active. An invalid command
/// results in an error.</summary>
public abstract class OfflineQueuedCommandHandler<T>(
    INetworkConnectionRequestState networkConnectionRequestState,
    PlayerState stateContainer,
    IOfflineModificationCommitter committer
) : AsyncCommandHandler<T>
    where T : IRequest<IObservable<Unit>>
{
    protected virtual ValidationResult Validate(T request, Player state) => ValidationResult.Valid;

    protected abstract void HandleResponse(T request, Player newState);

    /// <summary>Returns the request that the server replays; null if the server needn't know of the change.</summary>
    /// <param name="state">The player's state before the change.</param>
    protected abstract MSP.Request? GetOfflineRequest(T request, Player state, out IMessage? message);

    protected override IDisposable Handle(IObserver<Unit> observer, T request)
    {
        var inFlight = networkConnectionRequestState.StateChangeQuery;
        var whenIdle = inFlight.Count == 0 ? Observable.Return(0) : inFlight.Counts.Where(count => count == 0).Take(1);
        return whenIdle.Select(_ => Apply(request)).Subscribe(observer);
    }

    Unit Apply(T request)
    {
        var state = stateContainer.State;
        if (Validate(request, state) is { Success: false } refusal)
            throw new InvalidOperationException(refusal.ErrorMsg);
        var newState = stateContainer.CloneStateForMutation();
        HandleResponse(request, newState);
        if (GetOfflineRequest(request, state, out var message) is { } name)
            committer.Commit(name, message!, newState);
        stateContainer.PublishState(newState);
        return Unit.Default;
    }
}
