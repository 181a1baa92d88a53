namespace Pexa.Servers;

sealed record Ticket(string Id, string Secret);

/// <summary>What teams need of the matchmaker. It is called with the server's gate held, and tells how a search ends through
/// <see cref="Teams.MatchFound"/> and <see cref="Teams.SearchFailed"/>.</summary>
interface IMatchmaker
{
    bool IsSearching(long playerId);

    /// <summary>Puts players into a queue, to stay together. The search must not end before this has returned.</summary>
    /// <returns>A ticket each, in their order.</returns>
    IReadOnlyList<Ticket> Join(string queue, IReadOnlyList<long> playerIds);

    /// <summary>Withdraws the player's ticket, if there is one.</summary>
    void Leave(long playerId);
}
