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
    /// <summary>In the message of a failure that is worth another try.</summary>
    public const string CapacityError = "AllocationError: request error: maximum capacity reached";
}

public sealed class HostedServiceException(string message) : Exception(message);

/// <summary>A matchmaker that is run by somebody else. Its refusals are <see cref="HostedServiceException"/>s.</summary>
public interface IHostedMatchmakingService
{
    /// <returns>The ticket's id.</returns>
    Task<string> CreateTicket(string playerId, string queueName, IReadOnlyList<RegionQosResult> qosResults);

    /// <summary>Null while nothing is known of a server.</summary>
    Task<Assignment?> GetAssignment(string ticketId);

    Task DeleteTicket(string ticketId);
}
