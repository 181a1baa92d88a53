using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Starts a search for a match. A player has only one ticket, so a second search replaces the first.</summary>
sealed class MatchmakingJoin : MetaHandler<MatchmakingJoinRequest>
{
    protected override IMessage Handle(MetaCall call, MatchmakingJoinRequest request)
    {
        var playerId = call.Player.PlayerId;
        var queue = request.QueueInfo?.QueueName ?? "";
        MetaError.Unless(call.Rules.Call<int>("teamSizeOf", queue) > 0, RequestErrorCode.MatchmakerInvalidRequest);
        MetaError.Unless(!call.Server.Teams.HasTeammates(playerId), RequestErrorCode.MatchmakerPartOfTeam);

        var ticket = call.Server.Matchmaker.Join(queue, [playerId])[0];
        return new MatchmakingJoinResponse { TicketId = ticket.Id, TicketSecret = ticket.Secret };
    }
}
