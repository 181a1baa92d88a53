using Engine.Entities;

namespace Engine.Netcode;

/// <summary>The network id of the player who owns the entity.</summary>
[Sync]
public struct NetworkOwner : IComponent
{
    public int NetworkId;
}

/// <summary>Switched on for entities that the player at this machine owns.</summary>
public struct OwnedLocally : IComponent, IEnableable;
