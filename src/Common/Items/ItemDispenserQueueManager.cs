namespace Pexa.Common.Items;

/// <summary>Chooses the items of a group of dispensers.</summary>
[Sync]
public struct ItemDispenserQueueManager : IComponent
{
    public const byte None = 255;

    /// <summary>Place of the latest choice: in the <see cref="LastItemBuffer"/> when drawn by chance, in the list of
    /// chances when handed out in turn; <see cref="None"/> before the first.</summary>
    [Sync]
    public byte BufferIndex;
    public ItemDispenserQueueManagerData ItemDispenserQueueManagerPreset;
}

/// <summary>The latest draws of a manager, a ring of indexes into its chances.</summary>
[Sync]
public struct LastItemBuffer : IBufferElement
{
    public byte ItemIndex;
}

/// <summary>The dispensers of a manager, in the order in which they are served.</summary>
public struct DispenserManagerTargetBuffer : IBufferElement
{
    public Entity Target;
}

public sealed class ItemDispenserQueueManagerData
{
    /// <summary>Draws by weight; otherwise the items come in turn.</summary>
    public bool Randomize { get; init; }
    public bool Logging { get; init; }

    /// <summary>How many draws are remembered.</summary>
    public int BufferLength { get; init; }
    public required ChanceEntry[] Chances { get; init; }

    /// <summary>Factor of an item's weight by how often it is among the remembered draws; the last one holds for all
    /// higher counts.</summary>
    public required float[] ChanceScalesBySpawnedCount { get; init; }
}

public readonly struct ChanceEntry(ItemType type, float dispenseWeightCoefficient)
{
    public readonly ItemType Type = type;
    public readonly float DispenseWeightCoefficient = dispenseWeightCoefficient;
}

/// <summary>Asks a manager to throw out one item at a place.</summary>
public struct SpawnFromQueueRequest : IComponent
{
    public Entity Manager;
    public Vector3 Position;
    public Quaternion Rotation;
}
