/*
 * Passes matchmaking updates from the server on to subscribers of OnUpdateStatus. An event without
 * an update is dropped.
 */
using Engine.Reactive;
using Kestro.Networking;

namespace Pexa.Meta.Operations;

public sealed class MatchmakerUpdateEventHandler(INetworkEventsBroadcaster<MSP.Event> events)
    : EventHandler(events, MSP.Event.MATCHMAKER_UPDATE)
{
    readonly ReactiveEvent<pexaDTO.MatchmakingStatusUpdate> _onUpdateStatus = new();

    public IObservable<pexaDTO.MatchmakingStatusUpdate> OnUpdateStatus => _onUpdateStatus;

    public override void Dispose()
    {
        // Completes the stream first, so that subscribers learn that no more updates will come.
        _onUpdateStatus.Complete();
        base.Dispose();
    }

    protected override void OnEvent(NetworkEvent e)
    {
        if (e.getExtensible<pexaDTO.MatchmakingStatusUpdate>() is not { } update)
            return;
        // Subscribers get the update before the base class handles the event.
        _onUpdateStatus.Raise(update);
        base.OnEvent(e);
    }
}
