namespace Pexa.Matchmaking;

/// <summary>Gets a ticket and waits for a match server. Failures come back as results. All of it runs on the main thread.</summary>
public interface IClientMatchmaker
{
    bool IsMatchmaking { get; }

    /// <summary>Refused while another run is going on.</summary>
    Task<MatchmakingResult> StartMatchmaking(
        IMatchmakerTicketAgent ticketAgent,
        MatchmakingOptions options,
        IReadOnlyList<RegionQosResult> qosResults,
        CancellationToken cancel
    );

    /// <summary>Withdraws the ticket, if there is one. It is the token that ends the run.</summary>
    Task CancelMatchmaking();
}

public interface IMatchmakerTicketAgent
{
    /// <param name="cancel">Ends a wait for teammates. A ticket that has been asked for still comes, so that it can be withdrawn.</param>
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
