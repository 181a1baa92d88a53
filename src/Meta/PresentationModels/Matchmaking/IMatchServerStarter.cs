using Pexa.Common.Configs;
using Pexa.Common.Player;

namespace Pexa.Meta.PresentationModels;

public sealed record HostedPlayer(long PlayerId, PlayerInfo Info);

/// <summary>
/// Runs a match server in this program, for the developer's launcher. Only testers' builds have an implementation.
/// </summary>
public interface IMatchServerStarter
{
    /// <returns>
    /// The server's port on the loopback address, once it listens; null when it can't be started. The server ends when
    /// its players have left.
    /// </returns>
    Task<int?> Start(string level, GameModeOptions options, IReadOnlyList<HostedPlayer> players);
}

/// <summary>The players who have joined a host and wait for the match to start.</summary>
public interface IWaitingGuests
{
    IReadOnlyList<HostedPlayer> Players { get; }

    /// <summary>Tells the players the port of the match server. Completes when they have left for the match.</summary>
    Task SendTo(ushort port);
}
