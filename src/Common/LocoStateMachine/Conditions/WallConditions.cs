namespace Pexa.Common.LocoStateMachine.Conditions;

public struct WallExist : IQuestion<WallExist, WallCheckerComponent>
{
    public static bool Answer(in WallCheckerComponent wall) => wall.WallExist;
}

public struct HasPlaceForFeet : IQuestion<HasPlaceForFeet, WallCheckerComponent>
{
    public static bool Answer(in WallCheckerComponent wall) => wall.HasPlaceForFeet;
}

/// <summary>Compares the distance to the wall; without a wall, it is infinite.</summary>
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

/// <summary>Older name of <see cref="AngleBetweenInputAndNormal"/>.</summary>
public struct MovementWallAngle : IMeasure<MovementWallAngle, WallCheckerComponent>
{
    public static float Measure(in WallCheckerComponent wall) => wall.AngleBetweenInputAndNormal;
}

public struct AbsDirDiffInputToVelocity : IMeasure<AbsDirDiffInputToVelocity, LocomotionComponent>
{
    public static float Measure(in LocomotionComponent locomotion) => MathF.Abs(locomotion.DirDiffInputToVelocity);
}

// Conditions about running along a wall.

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

/// <summary>Compares the seconds since the wall run began.</summary>
public struct WallrunTimeEnd : ICondition<WallrunTimeEnd, WallRunComponent>
{
    public static bool Check(in WallRunComponent run, in ConditionValue value, in WorldContext world) =>
        value.Compare(world.SecondsSince(run.WallRunStartTime));
}

/// <summary>Compares the seconds since the character last ran along a wall.</summary>
public struct WallRunInfoUpdateTime : ICondition<WallRunInfoUpdateTime, WallRunCheckerComponent>
{
    public static bool Check(in WallRunCheckerComponent run, in ConditionValue value, in WorldContext world) =>
        value.Compare(world.SecondsSince(run.LastWallRunInfoUpdateTime));
}

public struct WallRunSameSide : IQuestion<WallRunSameSide, WallRunCheckerComponent>
{
    public static bool Answer(in WallRunCheckerComponent run) => run.LastWallRunSide == run.ScannedWallRunSide;
}

/// <summary>Compares the horizontal angle between this wall and the last one.</summary>
public struct WallRunWallNormalsAngle : IMeasure<WallRunWallNormalsAngle, WallRunCheckerComponent>
{
    public static float Measure(in WallRunCheckerComponent run) =>
        MathHelper.SignedAngle(run.LastWallNormal, run.ScannedWallNormal, Vector3.UnitY);
}

/// <summary>Like <see cref="WallRunWallNormalsAngle"/>, but the sign depends on the side of the last wall, so that one
/// threshold works for both sides. For a wall that faces the last one, the angle is -180.</summary>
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
