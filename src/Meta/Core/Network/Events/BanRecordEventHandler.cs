/*
 * Copies the ban records of each readable SOFT_BAN_EVENT into a clone of the player's state, which
 * the base class then publishes.
 */
using Pexa.Meta.State;

namespace Pexa.Meta.Network;

public sealed class BanRecordEventHandler(INetworkEventsBroadcaster<MSP.Event> events, PlayerState playerState)
    : SimpleEventHandler<quibDTO.BanRecords>(events, playerState, MSP.Event.SOFT_BAN_EVENT)
{
    protected override void FillPlayerState(Player newState, quibDTO.BanRecords message) =>
        PlayerConverter.FillBanRecords(newState.BanRecords, message);
}
