using System.Net;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>On the entity of a connection, which exists from the handshake to the end of the link. The server counts from 1.</summary>
public struct NetworkId : IComponent
{
    public int Value;
}

/// <summary>On a connection. On the server: the client has joined, and gets snapshots. On a client: it has a level, sends commands and
/// gets what belongs to that level, as long as the server has the same.</summary>
public struct NetworkStreamInGame : IComponent
{
    /// <summary>On a client, which level: see <see cref="LevelOf"/>.</summary>
    public int Level;

    public static int LevelOf(Hash128 scene) => (int)scene.Low | 1;
}

/// <summary>Asks a client to connect, and to forget all of its last connection.</summary>
public struct ConnectRequest : IComponent
{
    public IPEndPoint Endpoint;
}

/// <summary>Asks a client to end its connection.</summary>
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

/// <param name="Reason">Only for the end of a connection.</param>
public readonly record struct ConnectionEvent(
    int NetworkId,
    Entity Connection,
    ConnectionState State,
    DisconnectReason Reason = default
);

/// <summary>How far a client runs ahead; one a client world.</summary>
public struct ClientTickRate() : IComponent
{
    /// <summary>A command counts so many ticks after the one that is predicted when it is given. While a match runs, a change is spread
    /// over about a third of a second for each tick.</summary>
    public int ForcedInputLatencyTicks;

    /// <summary>Ticks by which commands are to be early at the server, on top of the margin for jitter.</summary>
    public int TargetCommandSlack = 2;
}
