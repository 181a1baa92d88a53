using Engine.Entities;

namespace Engine.Netcode;

/// <summary>The connection whose player owns the entity, by its network id.</summary>
[Sync]
public struct NetworkOwner : IComponent
{
    public int NetworkId;
}

/// <summary>On for what belongs to the player at this machine.</summary>
public struct OwnedLocally : IComponent, IEnableable;

/// <summary>On an entity with a message: it is to be sent to one connection, or to all when that is null. What sends it
/// destroys the entity.</summary>
public struct SendRpcRequest : IComponent
{
    public Entity TargetConnection;
}
