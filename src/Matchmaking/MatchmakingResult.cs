namespace Pexa.Matchmaking;

public enum MatchmakerPollingResult
{
    Success,
    TicketCreationError,
    TicketCancellationError,
    TicketRetrievalError,
    MatchAssignmentError,
}

/// <summary>How a search for a match ended. Only a successful result has a ticket and an address.</summary>
public sealed record MatchmakingResult(
    MatchmakerPollingResult Result,
    string? ResultMessage = null,
    MatchmakerTicket? Ticket = null,
    string? IP = null,
    ushort Port = 0
)
{
    public static MatchmakingResult AlreadyStarted { get; } =
        Failed(MatchmakerPollingResult.TicketCreationError, "Matchmaking has already started");

    public static MatchmakingResult Failed(MatchmakerPollingResult result, string? message = null) =>
        new(result, message);

    /// <summary>Returns a success with the address of the match server, or a failure if the port is invalid.</summary>
    public static MatchmakingResult Assigned(MatchmakerTicket ticket, string ip, int? port, string? message = null) =>
        port is >= 1 and <= ushort.MaxValue
            ? new(MatchmakerPollingResult.Success, message, ticket, ip, (ushort)port)
            : Failed(
                MatchmakerPollingResult.MatchAssignmentError,
                $"The assigned server has no valid port: {port ?? -1}"
            );
}
