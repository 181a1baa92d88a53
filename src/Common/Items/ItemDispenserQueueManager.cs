namespace Pexa.Common.Items;

/// <summary>Chooses the items for a group of dispensers.</summary>
[Sync]
public struct ItemDispenserQueueManager : IComponent
{
    public const byte None = 255;

    /// <summary>Index of the latest choice: in the <see cref="LastItemBuffer"/> if items are chosen at random,
    /// otherwise in the list of chances. <see cref="None"/> before the first choice.</summary>
    [Sync]
    public byte BufferIndex;
    public ItemDispenserQueueManagerData ItemDispenserQueueManagerPreset;
}

/// <summary>Element of a ring buffer of a manager's latest random choices, as indices into its chances.</summary>
[Sync]
public struct LastItemBuffer : IBufferElement
{
    public byte ItemIndex;
}

/// <summary>Element of the list of a manager's dispensers, in the order in which they are refilled.</summary>
public struct DispenserManagerTargetBuffer : IBufferElement
{
    public Entity Target;
}

public sealed class ItemDispenserQueueManagerData
{
    /// <summary>Whether items are chosen at random, by weight; otherwise they come in their order.</summary>
    public bool Randomize { get; init; }
    public bool Logging { get; init; }

    /// <summary>Number of choices that are remembered.</summary>
    public int BufferLength { get; init; }
    public required ChanceEntry[] Chances { get; init; }

    /// <summary>Factors for an item's weight, by how often the item is among the remembered choices. The last factor is
    /// also used for all higher counts.</summary>
    public required float[] ChanceScalesBySpawnedCount { get; init; }
}

public readonly struct ChanceEntry(ItemType type, float dispenseWeightCoefficient)
{
    public readonly ItemType Type = type;
    public readonly float DispenseWeightCoefficient = dispenseWeightCoefficient;
}

/// <summary>Request for a manager to throw out one item at a position.</summary>
public struct SpawnFromQueueRequest : IComponent
{
    public Entity Manager;
    public Vector3 Position;
    public Quaternion Rotation;
}
