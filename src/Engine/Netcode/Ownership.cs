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
