/*
 * Takes the caller out of their team and answers with a blank team, not the one they left.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class BattleTeamLeave : MetaHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request)
    {
        call.Server.Teams.Leave(call.Player.PlayerId);
        return new BattleTeam();
    }
}
