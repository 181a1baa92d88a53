/*
 * Creates a team with the caller; a request without queue info still works, with a fallback queue
 * name.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class BattleTeamCreate : MetaHandler<BattleTeamCreateRequest>
{
    protected override IMessage Handle(MetaCall call, BattleTeamCreateRequest request) =>
        call.Server.Teams.Create(call.Player, request.QueueInfo?.QueueName ?? "");
}
