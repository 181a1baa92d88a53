using Engine.Entities;

namespace Engine.Netcode;

public enum RpcSender
{
    Client,
    Server,
    Either,
}

/// <summary>On a component that is a message. All its fields travel, and it arrives once and in order. A message from the wrong end
/// closes the link.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class RpcAttribute(RpcSender sender) : Attribute
{
    public RpcSender Sender => sender;

    /// <summary>It stays until its reader is ready for it. Any other that nobody reads is dropped.</summary>
    public bool Waits { get; set; }
}

/// <summary>On an entity with a message: it is to be sent to one connection, or to all when that is null. What sends it
/// destroys the entity.</summary>
public struct SendRpcRequest : IComponent
{
    public Entity TargetConnection;
}

/// <summary>On an entity with a message that has arrived. Who reads it destroys the entity.</summary>
public struct ReceivedRpc : IComponent
{
    /// <summary>Null when it did not come over the network.</summary>
    public Entity SourceConnection;

    /// <summary>The last tick that its sender had simulated.</summary>
    public NetworkTick SentTick;
    internal int UnreadFrames;
}
