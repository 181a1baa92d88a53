namespace Pexa.Common.Character.Checkers.Components;

/// <summary>What the probe along the wall beside the character has found ahead: obstacles, and the wall's
/// end.</summary>
[Sync, RollsBack]
public struct WallRunCheckerComponent : IComponent
{
    /// <summary>Degrees by which the wall ahead turns: above 0 towards the runner, below 0 away from the
    /// runner.</summary>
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
