using Pexa.Meta.State;

namespace Pexa.Meta.Models;

/// <summary>Whether a loot that is granted waits in line to be shown.</summary>
public enum LootStorageType
{
    None,
    Queue,
}

/// <summary>The line of loots that the player owns already but has not been shown.</summary>
public interface ILootStorage
{
    void Add(pexaDTO.Loot loot, Player player, AssetsChangeReason reason);
    void AddFirst(pexaDTO.Loot loot, Player player, AssetsChangeReason reason);
    void RemoveFirst();
}
