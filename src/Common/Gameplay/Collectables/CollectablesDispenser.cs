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

/// <summary>A point of the level at which a collectable appears. Times are in seconds.</summary>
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

    /// <summary>True until the first item has appeared.</summary>
    public bool IsFirstSpawn;

    /// <summary>While valid, the item can only be taken after this tick.</summary>
    public NetworkTick DelayedTimeOfPickup;
    public NetworkTick SpawnTick;
}
