using Engine.Entities;

namespace Engine.Netcode;

public enum RpcSender
{
    Client,
    Server,
    Either,
}

/// <summary>Marks a component as a message. All its fields are sent. Messages arrive exactly once and in order. If the
/// wrong side sends one, the connection is closed.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class RpcAttribute(RpcSender sender) : Attribute
{
    public RpcSender Sender => sender;

    /// <summary>When true, the message is kept until its reader is ready. Other messages are dropped if nobody reads
    /// them.</summary>
    public bool Waits { get; set; }
}

/// <summary>Requests that the message on the same entity is sent to a connection, or to all if that is null. The entity
/// is destroyed afterwards.</summary>
public struct SendRpcRequest : IComponent
{
    public Entity TargetConnection;
}

/// <summary>Marks an entity with a message that has arrived. Whoever reads the message must destroy the
/// entity.</summary>
public struct ReceivedRpc : IComponent
{
    /// <summary>Null if the message did not come over the network.</summary>
    public Entity SourceConnection;

    /// <summary>The last tick that the sender had simulated when it sent the message.</summary>
    public NetworkTick SentTick;
    internal int UnreadFrames;
}
