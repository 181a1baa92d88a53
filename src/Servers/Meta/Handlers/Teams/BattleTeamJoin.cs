/*
 * Adds the caller to the team with the requested id and returns what Teams.Join gives back.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class BattleTeamJoin : MetaHandler<BattleTeamJoinRequest>
{
    protected override IMessage Handle(MetaCall call, BattleTeamJoinRequest request) =>
        call.Server.Teams.Join(call.Player, request.TeamId);
}
