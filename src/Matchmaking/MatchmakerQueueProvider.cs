/*
 * Supplies the names of the matchmaking queues, where the team size is part of a team queue's
 * name, so that 2 gives "deathmatch-team-2p".
 */
namespace Pexa.Matchmaking;

public interface IMatchmakerQueueProvider
{
    string DeathmatchQueueName { get; }
    string BlitzQueueName { get; }
    string ArcadeQueueName { get; }
    string TutorialQueueName { get; }
    string GetDeathmatchCoopQueue(int teamSize);
    string GetBlitzCoopQueue(int teamSize);
}

public sealed class MatchmakerQueueProvider : IMatchmakerQueueProvider
{
    public string DeathmatchQueueName => "deathmatch";
    public string BlitzQueueName => "blitz";
    public string ArcadeQueueName => "arcade";
    public string TutorialQueueName => "tutorial";

    public string GetDeathmatchCoopQueue(int teamSize) => $"deathmatch-team-{teamSize}p";

    /// <summary>
    /// The pattern differs from the deathmatch one: a size of 3 gives "blitz-coop-3p".
    /// </summary>
    public string GetBlitzCoopQueue(int teamSize) => $"blitz-coop-{teamSize}p";
}
