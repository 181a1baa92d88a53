namespace Pexa.Common.Character.Checkers.Components;

/// <summary>What lies ahead along the wall beside the character.</summary>
[Sync, RollsBack]
public struct WallRunCheckerComponent : IComponent
{
    /// <summary>Degrees by which the wall ahead turns: above 0 towards the runner, below 0 away.</summary>
    public float WallRunWallAngleChange;
    public float ObstacleDistance;
    public bool HasObstacle;
    public bool HasWallBreak;
    public float WallBreakDistance;

    [Sync]
    public NetworkTick LastWallRunInfoUpdateTime;
    public NetworkTick LastWallRunTime;
    public Vector3 LastWallNormal;
    public Vector3 LastWallRunSide;
    public Vector3 ScannedWallNormal;

    /// <summary>(−1, 0, 0) for a wall on the left, (1, 0, 0) for one on the right.</summary>
    public Vector3 ScannedWallRunSide;
    public bool HasWallOnSide;
}
