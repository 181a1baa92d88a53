/*
 * Asks Teams to remove a player; the caller's id goes first and the target's second.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class BattleTeamKick : MetaHandler<BattleTeamKickRequest>
{
    protected override IMessage Handle(MetaCall call, BattleTeamKickRequest request) =>
        call.Server.Teams.Kick(call.Player.PlayerId, request.PlayerId);
}
