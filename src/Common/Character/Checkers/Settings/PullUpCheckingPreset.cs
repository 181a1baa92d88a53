namespace Pexa.Common.Character.Checkers.Settings;

/// <summary>Settings that decide what counts as a ledge. Angles are in degrees.</summary>
public struct PullUpCheckingPreset
{
    public float VerSpdLedgeGrabThreshhold;
    public bool NeedInputToLedgeGrab;
    public float StepUpMaxHeight;
    public float PullUpMaxHeight;
    public bool LogToConsole;
    public bool ShowDebugGizmos;
    public float DebugGraphicsDuration;
    public float MinDistanceToGround;
    public float Cooldown;
    public float MaxWallHorOffsetToPullUp;

    /// <summary>Distance behind the wall's face at which its top is probed.</summary>
    public float WallHorDepth;
    public uint PullUpCapsuleCheckLayerMask;
    public float LedgeGrabWallNormalThresholdMax;
    public Interval LedgeGrabForwardAngleThreshold;
    public Interval LedgeGrabSideAngleThreshold;
    public Interval SurfaceSlopeConsideredWall;
    public float DistanceToObstacleMaxScanDistance;
    public float HeightConsideredFloorBreak;
    public float DistanceToFloorBreakMaxScanDistance;
    public float FloorBreakHeightMaxScanDistance;
    public float LedgeGrabOverlapCheckHorizontalOffset;
    public float LedgeGrabOverlapCheckVerticalOffset;
}
