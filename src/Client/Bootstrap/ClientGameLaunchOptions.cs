using Pexa.Common.Network;

namespace Pexa.Client.Bootstrap;

/// <summary>Describes the match that the client plays when its scene starts.</summary>
public sealed class ClientGameLaunchOptions
{
    public string? IPAddress { get; set; }
    public ushort Port { get; set; }

    /// <summary>Copied to the client's flow state, which connects in either case.</summary>
    public bool AutoConnect { get; set; }

    /// <summary>The player in a match without a server. A server gets its players from the matchmaker.</summary>
    public PlayerSetup? PlayerInfo { get; set; }
    public PlayerCredentials PlayerCredentials { get; set; }
    public bool SinglePlayer { get; set; }

    /// <summary>Level of a match without a server; blank for any level.</summary>
    public string? Level { get; set; }
}
