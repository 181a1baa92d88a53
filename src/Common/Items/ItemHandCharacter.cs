namespace Pexa.Common.Items;

public enum ItemStatus
{
    Default,
    Active,
    Inactive,
}

/// <summary>The item that a character holds. The default value stands for an empty hand.</summary>
[Sync]
public struct ItemHandCharacter : IComponent
{
    public ItemType Type;
    public ItemStatus Status;

    /// <summary>Tick at which the character began to use the item; invalid while the item is not in use.</summary>
    public NetworkTick Triggered;

    /// <summary>Tick at which the item was taken. The item's timer starts here.</summary>
    public NetworkTick EquipTick;

    /// <summary>Set once the item is used up: the hand is emptied after this tick.</summary>
    public NetworkTick DisappearTime;
    public int SkinId;
}

/// <summary>Charges and time that are left of an item, whether it is held or offered.</summary>
[Sync]
public struct ItemConsumableData : IComponent
{
    public int Charges;
    public int TimerTicks;

    /// <summary>Number of uses that were recorded in this tick, and whose charges have not been taken off
    /// yet.</summary>
    public int ChargesCount;

    /// <summary>Number of uses that were recorded in this tick, and whose time has not been taken off yet.</summary>
    public int TicksCount;

    /// <summary>Whether the state machine forces the character to drop the item.</summary>
    public bool NeedDropFromSMAction;

    /// <summary>Returns the data for an unused item.</summary>
    public static ItemConsumableData Fresh(in ItemConsumables item, int tickRate) =>
        new() { Charges = item.Charges, TimerTicks = TimeExtensions.TicksByRate(item.ExpiringTime, tickRate) };
}

/// <summary>On a character: prevents them from taking or dropping items for a while.</summary>
[Sync]
public struct ItemPickupInteractionComponent : IComponent
{
    public bool DisableCollection;
    public bool DisableDropping;
}

/// <summary>On a character: data that the client's view needs to show how an item is dropped.</summary>
[Sync]
public struct ItemDropView : IComponent
{
    public ItemType Type;
    public int SkinID;
    public ItemStatus Status;

    /// <summary>Whether the state machine forced the drop, not the player.</summary>
    [Sync]
    public bool IsHardDrop;
}
