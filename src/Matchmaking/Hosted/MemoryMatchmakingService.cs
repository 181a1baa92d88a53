namespace Pexa.Matchmaking.Hosted;

/// <summary>Stands in for a hosted matchmaker. Each request for the state of a ticket takes the next of
/// <see cref="Answers"/>.</summary>
public sealed class MemoryMatchmakingService : IHostedMatchmakingService
{
    readonly HashSet<string> _openTickets = [];

    /// <summary>States to return, in this order. While the queue is empty, the search is in progress.</summary>
    public Queue<Assignment> Answers { get; } = new();
    public int TicketsCreated { get; private set; }

    public Task<string> CreateTicket(string playerId, string queueName, IReadOnlyList<RegionQosResult> qosResults)
    {
        var id = $"{queueName}-{++TicketsCreated}";
        _openTickets.Add(id);
        return Task.FromResult(id);
    }

    public Task<Assignment?> GetAssignment(string ticketId)
    {
        if (!_openTickets.Contains(ticketId))
            return Task.FromException<Assignment?>(new HostedServiceException($"There is no ticket '{ticketId}'."));
        return Task.FromResult<Assignment?>(Answers.TryDequeue(out var next) ? next : new(AssignmentStatus.InProgress));
    }

    public Task DeleteTicket(string ticketId)
    {
        _openTickets.Remove(ticketId);
        return Task.CompletedTask;
    }
}
