using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Measurements of a client's connection. It is on the connection's entity.</summary>
public struct NetworkSnapshotAck : IComponent
{
    /// <summary>Round trip time in milliseconds.</summary>
    public float EstimatedRtt;

    /// <summary>How much round trips usually differ from <see cref="EstimatedRtt"/>, in milliseconds.</summary>
    public float RttSpread;

    /// <summary>Milliseconds since the last packet from the server.</summary>
    public float Silence;

    /// <summary>How many ticks too late the newest command arrived at the server. It is negative while commands are
    /// early, as they should be.</summary>
    public int ServerCommandAge;

    /// <summary>Percentage of recent snapshots that did not arrive completely and in time.</summary>
    public float PacketLoss;

    /// <summary>The newest snapshot that the server knows to have arrived.</summary>
    public NetworkTick LastReceivedSnapshotByRemote;
}
