namespace Pexa.Common.Items;

/// <summary>On each entity that offers an item: a dispenser of the level, or a dropped item.</summary>
[Sync]
public struct ItemDispenserState : IComponent
{
    [Sync]
    public ItemType CurrentItem;

    /// <summary>The next item appears after this tick; invalid while an item is offered or none is planned.</summary>
    [Sync]
    public NetworkTick DelayedTimeOfSpawn;

    /// <summary>A dropped item disappears after this tick.</summary>
    [Sync]
    public NetworkTick DelayedTimeOfDestroy;

    [Sync]
    public bool DestroyAfterPick;

    [Sync]
    public bool IsFirstSpawn;

    /// <summary>While valid, the item can only be taken after this tick.</summary>
    [Sync]
    public NetworkTick DelayedTimeOfPickup;

    [Sync]
    public NetworkTick SpawnTick;

    [Sync]
    public bool IsPause;

    /// <summary>Skin of the item; if negative, each player sees the skin that they chose.</summary>
    [Sync]
    public int SkinId;

    /// <summary>The item that a player has just taken here. It is not set when a bot takes one.</summary>
    public ItemType PrevItem;

    /// <summary>Creates the state for a dropped item, which disappears when it is taken, or after a tick.</summary>
    public static ItemDispenserState Loose(
        ItemType item,
        int skin,
        NetworkTick destroy,
        NetworkTick pickup = default
    ) =>
        new()
        {
            CurrentItem = item,
            SkinId = skin,
            DelayedTimeOfDestroy = destroy,
            DelayedTimeOfPickup = pickup,
            DestroyAfterPick = true,
            // Any valid tick makes the item visible.
            SpawnTick = new NetworkTick(1),
        };
}

/// <summary>On a dispenser of the level, which refills itself after these delays in seconds.</summary>
public struct ItemDispenser : IComponent
{
    public float Delay;
    public float FirstSpawnDelay;
}

/// <summary>On a dropped item, which disappears when it is taken, or after a while.</summary>
public struct TemporaryDispenserTag : IComponent;

/// <summary>Request to pause or resume a dispenser of the level.</summary>
public struct DispenserEnableRequest : IComponent
{
    /// <summary>True pauses the dispenser and false resumes it, in spite of the name; level scripts rely on
    /// it.</summary>
    public bool IsEnabled;
    public Entity Entity;
}
