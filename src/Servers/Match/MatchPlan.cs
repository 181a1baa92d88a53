using System.Net;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Pexa.Common.Player;
using Pexa.Server.Dto;
using PlayerStats = Pexa.Common.Player.PlayerStats;

namespace Pexa.Servers.Match;

/// <summary>A player who is expected in a match.</summary>
/// <param name="Party">Players with the same number above 0 play in one team, where the level has teams.</param>
public sealed record Invitation(long PlayerId, string Secret, PlayerSetup Setup, int Party = 0)
{
    /// <summary>Whether this is the secret that the player was given. It is compared in constant time, so that nobody
    /// can guess it from how long the answer takes.</summary>
    public bool Admits(string secret) =>
        CryptographicOperations.FixedTimeEquals(
            MemoryMarshal.AsBytes(Secret.AsSpan()),
            MemoryMarshal.AsBytes(secret.AsSpan())
        );

    /// <summary>Leaves the secret out, since it must never get into a log.</summary>
    public override string ToString() => $"#{PlayerId}";
}

/// <summary>The match that a server is to play. Bots fill the seats that no human takes.</summary>
public sealed record MatchPlan
{
    /// <summary>The name of a level from the level table, or of a map; empty for any level.</summary>
    public string Level { get; init; } = "";
    public uint Seed { get; init; } = 1;
    public IReadOnlyList<Invitation> Invitations { get; init; } = [];

    /// <summary>Number of seats for players who come without an invitation. Their ticket secret is empty. The match
    /// waits for them without a time limit.</summary>
    public int Guests { get; init; }

    /// <summary>The address at which the server listens. Port 0 picks any free port.</summary>
    public IPEndPoint Address { get; init; } = new(IPAddress.Loopback, 0);
    public string BattleId { get; init; } = "local";

    /// <summary>Number by which a tester asks the meta server for the log of this match; 0 when there is no
    /// log.</summary>
    public long ServerId { get; init; }
    public string Queue { get; init; } = "";

    /// <summary>The skill of the players, by which maps and bots are chosen.</summary>
    public int Rating { get; init; }

    /// <summary>Whether the server accepts free flight and cheat messages. It is meant for testers.</summary>
    public bool AllowsCheats { get; init; }

    /// <summary>Seconds for which a round waits for players who are still loading. After that, bots play for them until
    /// they arrive.</summary>
    public double LoadingTime { get; init; } = 30;

    /// <summary>Is told how the match goes, on the server's thread.</summary>
    public IMatchListener? Listener { get; init; }
}

public interface IMatchListener
{
    /// <summary>Is called each time that a player has loaded a map and stands in it.</summary>
    void PlayerEntered(long playerId);

    /// <summary>Is called at the end of each round with the statistics of each human in it;
    /// <see cref="PlayerStats.IsWinner"/> says who has qualified. For a player who is eliminated and leaves early, it
    /// is called at once with that player alone. The statistics are only valid during the call.</summary>
    /// <param name="analytics">Analytics of the whole round; null while it is still played.</param>
    void RoundEnded(int round, bool isLast, IReadOnlyList<PlayerStats> players, CoreAnalyticsData? analytics);

    /// <summary>Is called when a player has left the match, has stayed away for long, or is still there when the server
    /// ends. It is called again for a player who has come back since.</summary>
    void PlayerLeft(long playerId);
}
