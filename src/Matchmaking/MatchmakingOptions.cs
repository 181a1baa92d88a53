namespace Pexa.Matchmaking;

public interface IMatchmakingQueueOptions
{
    string QueueName { get; }
}

public sealed record SingleMatchmakingOptions(string QueueName) : IMatchmakingQueueOptions;

public sealed record ArcadeMatchmakingOptions(string QueueName) : IMatchmakingQueueOptions;

public sealed record DebugMatchmakingQueueOptions(string QueueName) : IMatchmakingQueueOptions;

/// <param name="RetryCount">Number of further attempts when no match server is free.</param>
/// <param name="GetTicketCooldown">Milliseconds between two requests for the state of a ticket, for a matchmaker that
/// has to be polled.</param>
public sealed record MatchmakingOptions(
    IMatchmakingQueueOptions QueueOptions,
    uint RetryCount = 0,
    int GetTicketCooldown = 1000
)
{
    public string QueueName => QueueOptions.QueueName;
}
