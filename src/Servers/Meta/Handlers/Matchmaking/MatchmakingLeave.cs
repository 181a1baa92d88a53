using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Ends the player's search for a match. It does nothing if there is no ticket, since the search may have
/// ended while the request was on its way.</summary>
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
