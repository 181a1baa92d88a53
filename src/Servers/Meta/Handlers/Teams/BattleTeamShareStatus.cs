/*
 * Calls Teams.ShareMatch for the caller and answers without a body, so the client gets no team
 * back.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class BattleTeamShareStatus : MetaHandler<Empty>
{
    protected override IMessage? Handle(MetaCall call, Empty request)
    {
        call.Server.Teams.ShareMatch(call.Player.PlayerId);
        return null;
    }
}
