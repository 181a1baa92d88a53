namespace Pexa.Common.MovingPlatform;

/// <summary>On a new item in the world: attaches the item to the platform on which it lies. Removed once this is
/// done.</summary>
public struct MovingDispenserTag : IComponent
{
    public CollisionFilter BelongLayer;
    public float Radius;
}

/// <summary>On a new item in the world: moves the item in front of any wall between it and the given
/// position.</summary>
[Sync]
public struct CheckWallDispenserTag : IComponent
{
    [Sync(Quantization = 1000)]
    public Vector3 Position;
    public CollisionFilter CollisionFilter { get; set; }
}
