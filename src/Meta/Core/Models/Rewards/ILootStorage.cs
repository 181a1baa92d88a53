using Pexa.Meta.State;

namespace Pexa.Meta.Models;

/// <summary>Whether loot that the player has received is queued to be shown.</summary>
public enum LootStorageType
{
    None,
    Queue,
}

/// <summary>The queue of loot that the player already owns but has not been shown yet.</summary>
public interface ILootStorage
{
    void Add(pexaDTO.Loot loot, Player player, AssetsChangeReason reason);
    void AddFirst(pexaDTO.Loot loot, Player player, AssetsChangeReason reason);
    void RemoveFirst();
}
