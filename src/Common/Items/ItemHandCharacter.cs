namespace Pexa.Common.Items;

public enum ItemStatus
{
    Default,
    Active,
    Inactive,
}

/// <summary>The item that a character holds. An empty hand is the default value.</summary>
[Sync]
public struct ItemHandCharacter : IComponent
{
    public ItemType Type;
    public ItemStatus Status;

    /// <summary>When the character began to use the item; invalid while it does not.</summary>
    public NetworkTick Triggered;

    /// <summary>When the item was taken. Its timer runs from here.</summary>
    public NetworkTick EquipTick;

    /// <summary>Set once the item is used up: the hand is emptied after this tick.</summary>
    public NetworkTick DisappearTime;
    public int SkinId;
}

/// <summary>What is left of an item, in a hand or on offer.</summary>
[Sync]
public struct ItemConsumableData : IComponent
{
    public int Charges;
    public int TimerTicks;

    /// <summary>Uses recorded in this tick and not yet taken off.</summary>
    public int ChargesCount;

    /// <summary>Timer uses recorded in this tick and not yet taken off.</summary>
    public int TicksCount;

    /// <summary>The state machine wants the item dropped, whatever the player does.</summary>
    public bool NeedDropFromSMAction;

    /// <summary>An item that nobody has used yet.</summary>
    public static ItemConsumableData Fresh(in ItemConsumables item, int tickRate) =>
        new() { Charges = item.Charges, TimerTicks = TimeExtensions.TicksByRate(item.ExpiringTime, tickRate) };
}

/// <summary>On a character: keeps it from taking or dropping items for a while.</summary>
[Sync]
public struct ItemPickupInteractionComponent : IComponent
{
    public bool DisableCollection;
    public bool DisableDropping;
}

/// <summary>On a character: what its view needs to play the drop of an item.</summary>
[Sync]
public struct ItemDropView : IComponent
{
    public ItemType Type;
    public int SkinID;
    public ItemStatus Status;

    /// <summary>Forced out of the hand, not dropped by the player.</summary>
    [Sync]
    public bool IsHardDrop;
}
