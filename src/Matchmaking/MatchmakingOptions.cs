namespace Pexa.Matchmaking;

public interface IMatchmakingQueueOptions
{
    string QueueName { get; }
}

public sealed record SingleMatchmakingOptions(string QueueName) : IMatchmakingQueueOptions;

public sealed record ArcadeMatchmakingOptions(string QueueName) : IMatchmakingQueueOptions;

public sealed record DebugMatchmakingQueueOptions(string QueueName) : IMatchmakingQueueOptions;

/// <param name="RetryCount">Further attempts, when all servers are taken.</param>
/// <param name="GetTicketCooldown">Milliseconds between two looks at a ticket, for a matchmaker that has to ask.</param>
public sealed record MatchmakingOptions(
    IMatchmakingQueueOptions QueueOptions,
    uint RetryCount = 0,
    int GetTicketCooldown = 1000
)
{
    public string QueueName => QueueOptions.QueueName;
}
