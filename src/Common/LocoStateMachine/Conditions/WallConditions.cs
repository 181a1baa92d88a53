namespace Pexa.Common.LocoStateMachine.Conditions;

public struct WallExist : IQuestion<WallExist, WallCheckerComponent>
{
    public static bool Answer(in WallCheckerComponent wall) => wall.WallExist;
}

public struct HasPlaceForFeet : IQuestion<HasPlaceForFeet, WallCheckerComponent>
{
    public static bool Answer(in WallCheckerComponent wall) => wall.HasPlaceForFeet;
}

/// <summary>Without a wall it is infinitely far.</summary>
public struct WallDistance : IMeasure<WallDistance, WallCheckerComponent>
{
    public static float Measure(in WallCheckerComponent wall) =>
        wall.WallExist ? wall.DistanceToWall : float.PositiveInfinity;
}

public struct WallAngle : IMeasure<WallAngle, WallCheckerComponent>
{
    public static float Measure(in WallCheckerComponent wall) => wall.AngleBetweenForwardAndNormal;
}

public struct VerticalWallAngle : IMeasure<VerticalWallAngle, WallCheckerComponent>
{
    public static float Measure(in WallCheckerComponent wall) => wall.VerticalWallAngle;
}

public struct AngleBetweenInputAndNormal : IMeasure<AngleBetweenInputAndNormal, WallCheckerComponent>
{
    public static float Measure(in WallCheckerComponent wall) => wall.AngleBetweenInputAndNormal;
}

/// <summary>An older name of <see cref="AngleBetweenInputAndNormal"/>.</summary>
public struct MovementWallAngle : IMeasure<MovementWallAngle, WallCheckerComponent>
{
    public static float Measure(in WallCheckerComponent wall) => wall.AngleBetweenInputAndNormal;
}

public struct AbsDirDiffInputToVelocity : IMeasure<AbsDirDiffInputToVelocity, LocomotionComponent>
{
    public static float Measure(in LocomotionComponent locomotion) => MathF.Abs(locomotion.DirDiffInputToVelocity);
}

// The run along a wall.

public struct HasWallOnSide : IQuestion<HasWallOnSide, WallRunCheckerComponent>
{
    public static bool Answer(in WallRunCheckerComponent run) => run.HasWallOnSide;
}

public struct WallBreakDistance : IMeasure<WallBreakDistance, WallRunCheckerComponent>
{
    public static float Measure(in WallRunCheckerComponent run) => run.WallBreakDistance;
}

public struct WallObstacleDistance : IMeasure<WallObstacleDistance, WallRunCheckerComponent>
{
    public static float Measure(in WallRunCheckerComponent run) => run.ObstacleDistance;
}

/// <summary>Seconds since the run began.</summary>
public struct WallrunTimeEnd : ICondition<WallrunTimeEnd, WallRunComponent>
{
    public static bool Check(in WallRunComponent run, in ConditionValue value, in WorldContext world) =>
        value.Compare(world.SecondsSince(run.WallRunStartTime));
}

/// <summary>Seconds since the character last ran along a wall.</summary>
public struct WallRunInfoUpdateTime : ICondition<WallRunInfoUpdateTime, WallRunCheckerComponent>
{
    public static bool Check(in WallRunCheckerComponent run, in ConditionValue value, in WorldContext world) =>
        value.Compare(world.SecondsSince(run.LastWallRunInfoUpdateTime));
}

public struct WallRunSameSide : IQuestion<WallRunSameSide, WallRunCheckerComponent>
{
    public static bool Answer(in WallRunCheckerComponent run) => run.LastWallRunSide == run.ScannedWallRunSide;
}

/// <summary>By how much this wall is turned against the last one, seen from above.</summary>
public struct WallRunWallNormalsAngle : IMeasure<WallRunWallNormalsAngle, WallRunCheckerComponent>
{
    public static float Measure(in WallRunCheckerComponent run) =>
        MathHelper.SignedAngle(run.LastWallNormal, run.ScannedWallNormal, Vector3.UnitY);
}

/// <summary>The same turn with the sign of the side that the character ran on, so that one threshold serves both. A
/// wall that faces the last one counts as -180.</summary>
public struct WallRunSameWallNormalsAngle : IMeasure<WallRunSameWallNormalsAngle, WallRunCheckerComponent>
{
    const float NearHalfTurn = 180 * 1e-6f;

    public static float Measure(in WallRunCheckerComponent run)
    {
        var axis = run.LastWallRunSide == Vector3.UnitX ? Vector3.UnitY : -Vector3.UnitY;
        var angle = MathHelper.SignedAngle(run.LastWallNormal, run.ScannedWallNormal, axis);
        return MathF.Abs(180 - angle) < NearHalfTurn ? -angle : angle;
    }
}
