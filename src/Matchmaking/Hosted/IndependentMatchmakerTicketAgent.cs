namespace Pexa.Matchmaking.Hosted;

/// <summary>Creates tickets at the hosted matchmaker without the meta server, so the tickets have no secret.</summary>
public sealed class IndependentMatchmakerTicketAgent(
    IHostedMatchmakingService service,
    IPlayerAuthentication authentication,
    IPlayerIdProvider player
) : IMatchmakerTicketAgent
{
    public async Task<MatchmakerTicket?> CreateTicketAsync(
        string queueName,
        IReadOnlyList<RegionQosResult> qosResults,
        CancellationToken cancel = default
    )
    {
        var id = await service.CreateTicket(authentication.LocalPlayer.ServiceId, queueName, qosResults);
        return new()
        {
            PlayerId = player.PlayerId,
            TicketId = id,
            TicketSecret = "",
        };
    }

    public Task DeleteTicketAsync(string ticketId) => service.DeleteTicket(ticketId);
}
