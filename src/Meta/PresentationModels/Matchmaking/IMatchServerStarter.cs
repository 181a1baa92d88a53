using Pexa.Common.Configs;
using Pexa.Common.Player;

namespace Pexa.Meta.PresentationModels;

public sealed record HostedPlayer(long PlayerId, PlayerInfo Info);

/// <summary>Runs a match server in this program, for the developer's launcher. Only a tester's game has one.</summary>
public interface IMatchServerStarter
{
    /// <returns>Its port on loopback, once it listens; null when it can't be started. It ends when its players have left.</returns>
    Task<int?> Start(string level, GameModeOptions options, IReadOnlyList<HostedPlayer> players);
}

/// <summary>Those who have joined a host and wait for the match.</summary>
public interface IWaitingGuests
{
    IReadOnlyList<HostedPlayer> Players { get; }

    /// <summary>Ends when they are on their way.</summary>
    Task SendTo(ushort port);
}
