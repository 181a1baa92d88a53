using Engine.Entities;

namespace Engine.Netcode;

/// <summary>On a client's connection: what the acknowledged snapshots say about the line.</summary>
public struct NetworkSnapshotAck : IComponent
{
    /// <summary>Milliseconds there and back.</summary>
    public float EstimatedRtt;
}
