using Engine.Entities;

namespace Engine.Netcode;

/// <summary>On a client's connection: what the acknowledged snapshots say about the line.</summary>
public struct NetworkSnapshotAck : IComponent
{
    /// <summary>Milliseconds there and back.</summary>
    public float EstimatedRtt;

    /// <summary>Milliseconds by which a round trip usually differs from <see cref="EstimatedRtt"/>.</summary>
    public float RttSpread;

    /// <summary>Milliseconds since anything has come from the server.</summary>
    public float Silence;

    /// <summary>Ticks by which the newest command was late at the server; negative while commands are early, as they should be.</summary>
    public int ServerCommandAge;

    /// <summary>Percent of the recent snapshots that did not arrive whole and in time.</summary>
    public float PacketLoss;

    /// <summary>The newest snapshot of which the server knows that it arrived.</summary>
    public NetworkTick LastReceivedSnapshotByRemote;
}
