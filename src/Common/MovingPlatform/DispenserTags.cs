namespace Pexa.Common.MovingPlatform;

/// <summary>On a new item in the world: it rides the platform that it lies on. Gone once that is settled.</summary>
public struct MovingDispenserTag : IComponent
{
    public CollisionFilter BelongLayer;
    public float Radius;
}

/// <summary>On a new item in the world: it must lie on this side of any wall, seen from a position.</summary>
[Sync]
public struct CheckWallDispenserTag : IComponent
{
    [Sync(Quantization = 1000)]
    public Vector3 Position;
    public CollisionFilter CollisionFilter { get; set; }
}
