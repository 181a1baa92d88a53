using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Without a ticket it does nothing: a withdrawal can cross the end of the search.</summary>
sealed class MatchmakingLeave : MetaHandler<MatchmakingLeaveRequest>
{
    protected override IMessage Handle(MetaCall call, MatchmakingLeaveRequest request)
    {
        var playerId = call.Player.PlayerId;
        call.Server.Teams.SearchFailed(playerId);
        call.Server.Matchmaker.Leave(playerId);
        return new MatchmakingLeaveResponse();
    }
}
