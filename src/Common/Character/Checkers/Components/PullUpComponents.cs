namespace Pexa.Common.Character.Checkers.Components;

/// <summary>Says whether the obstacle ahead can be climbed. The four distances and heights stay those of the last ledge
/// that was found.</summary>
[Sync]
public struct PullUpCheckerComponent : IComponent
{
    [Sync]
    public float PullUpHeight;

    [Sync]
    public float DistanceToObstacle;

    [Sync]
    public float DistanceToFloorBreak;

    [Sync]
    public float FloorBreakHeight;

    [Sync]
    public bool PullUpPossible;

    [Sync]
    public bool LedgeGrabPossible;
}

/// <summary>The top of the obstacle, where a pull-up ends.</summary>
[Sync, RollsBack]
public struct PullUpPointComponent : IComponent
{
    [Sync(Quantization = 1000)]
    public Vector3 Normal;

    [Sync(Quantization = 1000)]
    public Vector3 Point;

    [Sync(Quantization = 1000)]
    public Vector3 Vertical;
    public RayHit PullUpLedgeEdge;
}

/// <summary>The edge that hands can hold on to.</summary>
[Sync, RollsBack]
public struct LedgeGrabPointComponent : IComponent
{
    [Sync(Quantization = 1000)]
    public Vector3 Normal;

    [Sync(Quantization = 1000)]
    public Vector3 Point;

    [Sync(Quantization = 1000)]
    public Vector3 Vertical;
    public ColliderCastHit WallHit;
}
