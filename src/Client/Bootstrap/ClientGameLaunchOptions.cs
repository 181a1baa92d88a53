using Pexa.Common.Network;

namespace Pexa.Client.Bootstrap;

/// <summary>Which match the client is to play when its scene starts.</summary>
public sealed class ClientGameLaunchOptions
{
    public string? IPAddress { get; set; }
    public ushort Port { get; set; }

    /// <summary>Kept in the flow's state. The flow connects either way.</summary>
    public bool AutoConnect { get; set; }

    /// <summary>Only counts without a server; a server knows its players from the matchmaker.</summary>
    public PlayerSetup? PlayerInfo { get; set; }
    public PlayerCredentials PlayerCredentials { get; set; }
    public bool SinglePlayer { get; set; }

    /// <summary>Of a match without a server; blank for any.</summary>
    public string? Level { get; set; }
}
