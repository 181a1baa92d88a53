namespace Pexa.Matchmaking.Hosted;

public enum AssignmentStatus
{
    Found,
    InProgress,
    Failed,
    Timeout,
}

public sealed record Assignment(AssignmentStatus Status, string Message = "", string Ip = "", int? Port = null)
{
    /// <summary>Text in the message of a failure that is worth another attempt, because no server was free.</summary>
    public const string CapacityError = "AllocationError: request error: maximum capacity reached";
}

public sealed class HostedServiceException(string message) : Exception(message);

/// <summary>A matchmaker that another company runs. It refuses requests by throwing a
/// <see cref="HostedServiceException"/>.</summary>
public interface IHostedMatchmakingService
{
    /// <returns>The ticket's id.</returns>
    Task<string> CreateTicket(string playerId, string queueName, IReadOnlyList<RegionQosResult> qosResults);

    /// <summary>Returns the state of a ticket; null while there is none yet.</summary>
    Task<Assignment?> GetAssignment(string ticketId);

    Task DeleteTicket(string ticketId);
}
