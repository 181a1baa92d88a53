/*
 * Carries a character along an offset from where the warp began and shortens the last step so that
 * it ends on the target. OnStart picks a velocity with StartVelocity; Step then corrects it each
 * tick and adds the movement to WarpCurrentMovement, and Update hands the velocity to
 * DynamicVelocity. Movement is counted from zero, so OnFinish must clear the warp data before the
 * next warp.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Moves the character to a point, and lands exactly on it.</summary>
[AfterLocoProcessor(typeof(PullUpProcessor))]
public readonly struct WarpProcessor : ILocoProcessor<WarpToPointPreset>
{
    const float Near = 0.001f;

    public static LocoFeatureMask Mask => LocoFeatureMask.Warp;

    public static void OnStart(CharacterAspect character, in WorldContext world, in WarpToPointPreset preset)
    {
        ref var warp = ref character.CharacterWarpData;
        warp.WarpVelocity = StartVelocity(
            character.CharacterBody.RelativeVelocity,
            warp.WarpDestination + preset.Offset,
            preset
        );
    }

    /// <summary>The part of the present velocity that points to the target, but at least the preset's
    /// minimum.</summary>
    public static Vector3 StartVelocity(Vector3 velocity, Vector3 target, in WarpToPointPreset preset)
    {
        var direction = target.NormalizeOrZero();
        if (direction == Vector3.Zero)
            return Vector3.Zero;
        var start = direction * MathF.Max(0, Vector3.Dot(velocity, direction));
        // The fall minimum works as a negative speed: with -2, a start of -1 becomes -2. Level
        // targets take that branch too, but AxisVelocity then stops Y.
        var rise =
            target.Y > 0
                ? MathF.Max(start.Y, preset.MinWarpToLedgeSpeedVerRise)
                : MathF.Min(start.Y, preset.MinWarpToLedgeSpeedVerFall);
        // This overwrites Y as well, which is why the rise is worked out first.
        if (start.Horizontal().Length() < preset.MinWarpToLedgeSpeedHor)
            start = direction.Horizontal().NormalizeOrZero() * preset.MinWarpToLedgeSpeedHor;
        return start with { Y = rise };
    }

    public static void Update(CharacterAspect character, in WorldContext world, in WarpToPointPreset preset)
    {
        ref var warp = ref character.CharacterWarpData;
        Step(ref warp, warp.WarpDestination + preset.Offset, world.Gravity.Y, world.DT);
        character.KinematicAndDynamicMovementData.DynamicVelocity = warp.WarpVelocity;
    }

    /// <summary>Moves one tick towards the target. Each axis stops by itself when it has reached the target.</summary>
    public static void Step(ref WarpComponent warp, Vector3 target, float gravity, float dt)
    {
        ref var moved = ref warp.WarpCurrentMovement;
        ref var velocity = ref warp.WarpVelocity;
        // Checked before moving, so completion shows in the tick after the movement came within
        // 0.01 of the target.
        if (Vector3.DistanceSquared(moved, target) < 1e-4f)
            warp.WarpCompleted = true;
        if (moved.Y > target.Y + Near)
            velocity.Y += gravity * dt;
        // Gravity goes in first, so that the limit on each axis covers the faster fall too.
        velocity = new Vector3(
            AxisVelocity(velocity.X, moved.X, target.X, dt),
            AxisVelocity(velocity.Y, moved.Y, target.Y, dt),
            AxisVelocity(velocity.Z, moved.Z, target.Z, dt)
        );
        moved += velocity * dt;
    }

    /// <summary>
    /// A step past the target is shortened to end on it: moved 0.9, target 1, speed 10 and dt 0.02
    /// would reach 1.1, so the speed becomes 5.
    /// </summary>
    static float AxisVelocity(float speed, float moved, float target, float dt) =>
        MathF.Abs(moved - target) <= Near ? 0
        : MathF.Abs(moved + speed * dt) > MathF.Abs(target) ? (target - moved) / dt
        : speed;

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.CharacterWarpData = default;
}
