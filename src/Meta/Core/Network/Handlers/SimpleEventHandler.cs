using Google.Protobuf;
using Pexa.Meta.State;

namespace Pexa.Meta.Network;

/// <summary>Applies the content of a server event to the player.</summary>
public abstract class SimpleEventHandler<T>(
    INetworkEventsBroadcaster<MSP.Event> eventsBroadcaster,
    PlayerState playerState,
    MSP.Event eventType
) : EventHandler(eventsBroadcaster, eventType)
    where T : class, IMessage
{
    protected abstract void FillPlayerState(Player newState, T message);

    protected override void OnEvent(NetworkEvent e)
    {
        // The connection has already logged an event that could not be read.
        if (e.getExtensible<T>() is not { } message)
            return;
        var newState = playerState.CloneStateForMutation();
        FillPlayerState(newState, message);
        playerState.PublishState(newState);
        base.OnEvent(e);
    }
}
