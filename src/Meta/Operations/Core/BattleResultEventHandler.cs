/*
 * Dispatches the battle result carried by a server event as a command before the base handler
 * runs; without a result, neither happens.
 */
using Kestro.Networking;

namespace Pexa.Meta.Operations;

public sealed class BattleResultEventHandler(INetworkEventsBroadcaster<MSP.Event> events, IMediator mediator)
    : EventHandler(events, MSP.Event.PVP_BATTLE_RESULT_EVENT)
{
    protected override void OnEvent(NetworkEvent e)
    {
        if (e.getExtensible<pexaDTO.PvpBattleResult>() is not { } result)
            return;
        mediator.Dispatch(new CoreCommand.SetBattleResult(result));
        base.OnEvent(e);
    }
}
