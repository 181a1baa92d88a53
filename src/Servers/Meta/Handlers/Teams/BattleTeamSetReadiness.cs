/*
 * Passes the caller's readiness to Teams and returns its answer; players can set only their own
 * status.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class BattleTeamSetReadiness : MetaHandler<BattleTeamSetReadinessRequest>
{
    protected override IMessage Handle(MetaCall call, BattleTeamSetReadinessRequest request) =>
        call.Server.Teams.SetReady(call.Player.PlayerId, request.Status);
}
