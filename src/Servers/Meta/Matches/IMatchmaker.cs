namespace Pexa.Servers;

sealed record Ticket(string Id, string Secret);

/// <summary>The matchmaker, as teams use it. It is called while the server's lock is held, and reports how a search
/// ends through <see cref="Teams.MatchFound"/> and <see cref="Teams.SearchFailed"/>.</summary>
interface IMatchmaker
{
    bool IsSearching(long playerId);

    /// <summary>Puts players into a queue as a group that stays together. The search must not end before this method
    /// has returned.</summary>
    /// <returns>One ticket for each player, in the order of <paramref name="playerIds"/>.</returns>
    IReadOnlyList<Ticket> Join(string queue, IReadOnlyList<long> playerIds);

    /// <summary>Withdraws the player's ticket, if there is one.</summary>
    void Leave(long playerId);
}
