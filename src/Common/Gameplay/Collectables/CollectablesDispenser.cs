namespace Pexa.Common.Gameplay.Collectables;

public enum CollectablesType
{
    None,
    Coin,
    CoinBig,
    Hoop,
    HoopGold,
    Bubble,
}

/// <summary>On a place of the level where something waits to be collected. Seconds.</summary>
public struct CollectablesDispenser : IComponent
{
    public float Delay;
    public float FirstSpawnDelay;
    public CollectablesType CollectablesType;
    public bool OneTimeSpawn;
}

[Sync]
public struct CollectablesDispenserState : IComponent
{
    public CollectablesType CurrentItem;
    public NetworkTick DelayedTimeOfSpawn;
    public NetworkTick DelayedTimeOfDestroy;

    /// <summary>Nothing has been shown since the level started.</summary>
    public bool IsFirstSpawn;

    /// <summary>While valid, nobody can take the item until after this tick.</summary>
    public NetworkTick DelayedTimeOfPickup;
    public NetworkTick SpawnTick;
}
