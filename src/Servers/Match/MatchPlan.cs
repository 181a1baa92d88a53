using System.Net;
using Pexa.Common.Player;

namespace Pexa.Servers.Match;

/// <summary>A player who is expected in a match.</summary>
/// <param name="Party">Players with the same number above 0 play in one team, where the level has teams.</param>
public sealed record Invitation(long PlayerId, string Secret, PlayerSetup Setup, int Party = 0)
{
    /// <summary>Without the secret, which must never get into a log.</summary>
    public override string ToString() => $"#{PlayerId}";
}

/// <summary>The match that a server is to play. Bots take the places that it leaves free.</summary>
public sealed record MatchPlan
{
    /// <summary>A level of the table, or a map; empty for any level.</summary>
    public string Level { get; init; } = "";
    public uint Seed { get; init; } = 1;
    public IReadOnlyList<Invitation> Invitations { get; init; } = [];

    /// <summary>Places for whoever comes first, with an empty secret. The match waits for them as long as it takes.</summary>
    public int Guests { get; init; }

    /// <summary>Port 0 takes any that is free.</summary>
    public IPEndPoint Address { get; init; } = new(IPAddress.Loopback, 0);
    public string BattleId { get; init; } = "local";

    /// <summary>The number by which a tester asks the meta server for the log of this match; 0 for none.</summary>
    public long ServerId { get; init; }
    public string Queue { get; init; } = "";

    /// <summary>How good the players are; maps and bots follow it.</summary>
    public int Rating { get; init; }

    /// <summary>For testers: free flight and the cheat messages count.</summary>
    public bool AllowsCheats { get; init; }

    /// <summary>Seconds for which a round waits for those who are loading; then bots play for them until they are there.</summary>
    public double LoadingTime { get; init; } = 30;

    /// <summary>Hears how the match goes, on the server's thread.</summary>
    public IMatchListener? Listener { get; init; }
}

public interface IMatchListener
{
    /// <summary>Once a round for each human, with what that one did in it; <see cref="PlayerStats.IsWinner"/> says who has passed. A player
    /// who is out and leaves is told of at once, and alone. The stats are only good during the call.</summary>
    void RoundEnded(int round, bool isLast, IReadOnlyList<PlayerStats> players);

    /// <summary>Once for each player: that one has hung up, before the end or after it, or has stayed away until the server ended.</summary>
    void PlayerLeft(long playerId);
}
