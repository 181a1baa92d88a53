using System.Net;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Marks the entity of a connection, which exists from the handshake to the end of the connection. The server
/// numbers them from 1.</summary>
public struct NetworkId : IComponent
{
    public int Value;
}

/// <summary>Marks a connection that is in the game. On the server, the client then gets snapshots. On a client, it says
/// which level is loaded. If the server has the same level, the client sends commands and gets the entities of the
/// level.</summary>
public struct NetworkStreamInGame : IComponent
{
    /// <summary>Only on a client: the number of the level, see <see cref="LevelOf"/>.</summary>
    public int Level;

    public static int LevelOf(Hash128 scene) => (int)scene.Low | 1;
}

/// <summary>Requests that a client connects to a server. It forgets everything from its last connection.</summary>
public struct ConnectRequest : IComponent
{
    public IPEndPoint Endpoint;

    /// <summary>The player's secret from their invitation, or empty. It reserves room for them on a server that many
    /// connect to.</summary>
    public string Ticket;
}

/// <summary>Requests that a client ends its connection.</summary>
public struct DisconnectRequest : IComponent
{
    public DisconnectReason Reason;
}

public enum ConnectionState
{
    Connecting,
    Connected,
    Disconnected,
}

/// <param name="Reason">Only set when a connection has ended.</param>
public readonly record struct ConnectionEvent(
    int NetworkId,
    Entity Connection,
    ConnectionState State,
    DisconnectReason Reason = default
);

/// <summary>Singleton that says how far a client runs ahead of the server.</summary>
public struct ClientTickRate() : IComponent
{
    /// <summary>The number of ticks between a player's input and the tick in which it takes effect. During a match a
    /// change is made gradually, in about a third of a second for each tick.</summary>
    public int ForcedInputLatencyTicks;

    /// <summary>The number of ticks by which commands should be early at the server, in addition to the margin for
    /// jitter.</summary>
    public int TargetCommandSlack = 2;
}
