namespace Pexa.Common.Items;

/// <summary>On every entity that offers an item: a dispenser of the level, or an item lying about.</summary>
[Sync]
public struct ItemDispenserState : IComponent
{
    [Sync]
    public ItemType CurrentItem;

    /// <summary>The next item comes after this tick; invalid while one is offered or nothing is planned.</summary>
    [Sync]
    public NetworkTick DelayedTimeOfSpawn;

    /// <summary>A loose item is gone after this tick.</summary>
    [Sync]
    public NetworkTick DelayedTimeOfDestroy;

    [Sync]
    public bool DestroyAfterPick;

    [Sync]
    public bool IsFirstSpawn;

    /// <summary>While valid, nobody can take the item until after this tick.</summary>
    [Sync]
    public NetworkTick DelayedTimeOfPickup;

    [Sync]
    public NetworkTick SpawnTick;

    [Sync]
    public bool IsPause;

    /// <summary>Negative: no skin of its own, everybody sees the one they chose.</summary>
    [Sync]
    public int SkinId;

    /// <summary>What a player has just taken here; a bot leaves no trace.</summary>
    public ItemType PrevItem;

    /// <summary>An item that lies about: it is gone once taken, or after a tick.</summary>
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
            SpawnTick = new NetworkTick(1), // any valid tick shows the item
        };
}

/// <summary>On a dispenser that belongs to the level and refills itself. Seconds.</summary>
public struct ItemDispenser : IComponent
{
    public float Delay;
    public float FirstSpawnDelay;
}

/// <summary>On an item lying about, which is gone once taken or after a while.</summary>
public struct TemporaryDispenserTag : IComponent;

/// <summary>Asks a level's dispenser to stop or go on.</summary>
public struct DispenserEnableRequest : IComponent
{
    /// <summary>True pauses the dispenser, false lets it go on: level scripts rely on it.</summary>
    public bool IsEnabled;
    public Entity Entity;
}
