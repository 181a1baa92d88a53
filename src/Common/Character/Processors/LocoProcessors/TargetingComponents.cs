namespace Pexa.Common.Character.Processors.LocoProcessors;

[Sync]
public struct TargetingComponent() : IComponent
{
    [Sync]
    public NetworkTick HorizontalTargetingDisableTick;

    [Sync]
    public NetworkTick VerticalTargetingDisableTick;

    [Sync]
    public Quaternion TargetingVerticalDirection = Quaternion.Identity;

    /// <summary>Point to aim from, in the character's own space.</summary>
    [Sync(Quantization = 1000)]
    public Vector3 Offset;
}

/// <summary>Set while the held item has its own rules for choosing targets; `Hash` names them.</summary>
[Sync]
public struct OverrideTargetComponent : IComponent
{
    [Sync]
    public bool HasOverride;

    [Sync]
    public int Hash;
}
