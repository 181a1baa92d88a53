namespace Pexa.Matchmaking;

/// <summary>Gets a ticket and waits for a match server. Failures are returned as results, not thrown. Everything runs
/// on the main thread.</summary>
public interface IClientMatchmaker
{
    bool IsMatchmaking { get; }

    /// <summary>Starts a search. It is refused while another search is running.</summary>
    Task<MatchmakingResult> StartMatchmaking(
        IMatchmakerTicketAgent ticketAgent,
        MatchmakingOptions options,
        IReadOnlyList<RegionQosResult> qosResults,
        CancellationToken cancel
    );

    /// <summary>Withdraws the ticket, if there is one. This doesn't end the search; cancelling the token passed to
    /// <see cref="StartMatchmaking"/> does.</summary>
    Task CancelMatchmaking();
}

public interface IMatchmakerTicketAgent
{
    /// <param name="cancel">Ends a wait for teammates. A ticket that was already requested is still returned, so that
    /// it can be withdrawn.</param>
    Task<MatchmakerTicket?> CreateTicketAsync(
        string queueName,
        IReadOnlyList<RegionQosResult> qosResults,
        CancellationToken cancel = default
    );

    Task DeleteTicketAsync(string ticketId);
}

public interface IPlayerIdProvider
{
    long PlayerId { get; }
}
