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

    /// <summary>The point to aim from, as the character sees it.</summary>
    [Sync(Quantization = 1000)]
    public Vector3 Offset;
}

/// <summary>The held item asks for a way of its own to choose targets.</summary>
[Sync]
public struct OverrideTargetComponent : IComponent
{
    [Sync]
    public bool HasOverride;

    [Sync]
    public int Hash;
}
