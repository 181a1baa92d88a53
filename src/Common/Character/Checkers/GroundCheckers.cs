using Pexa.Utils;

namespace Pexa.Common.Character.Checkers;

/// <summary>Measures how high the character is above the ground.</summary>
public static class DistanceToGroundChecker
{
    public static void Tick(CheckerAspect character, PhysicsWorld physics, in DistanceToGroundPreset preset) =>
        character.DistanceToGroundComponentData.DistanceToGround = DistanceToGroundUtils.CheckDistanceToGround(
            preset,
            physics,
            character.CharacterBody.IsGrounded,
            character.ColliderInfo,
            character.Transform.Position
        );
}

/// <summary>Predicts where an airborne character will land, by following the fall in steps.</summary>
public static class LandPrediction
{
    public static void Tick(CheckerAspect character, in WorldContext world, in LandPredictPreset preset)
    {
        if (character.CharacterBody.IsGrounded)
            return;
        ref var landing = ref character.LandPrediction;
        if (preset.TimeStep <= 0)
        {
            landing.IsInJump = landing.JumpIntoAbyss = false;
            return;
        }
        landing.IsInJump = true;
        landing.JumpIntoAbyss = true;
        landing.ExpectedTimeToLand = float.MaxValue;

        ref readonly var transform = ref character.Transform;
        var velocity = character.KinematicAndDynamicMovementData.DynamicVelocity;
        if (
            !FollowFall(
                character.ColliderInfo,
                world,
                preset,
                transform.Position,
                ref velocity,
                out var time,
                out var hit
            )
        )
            return;

        landing.JumpIntoAbyss = false;
        landing.LandPoint = hit.Position;
        landing.LandCollider = hit.ColliderKey;
        var vertical = character.CharacterBody.RelativeVelocity.Y;
        if (
            CalculateLadTimeAndVelocity(
                transform.Position.Y,
                hit.Position.Y,
                vertical,
                world.Gravity.Y,
                out var exactTime,
                out var landingVerticalSpeed
            )
        )
        {
            time = exactTime;
            velocity.Y = landingVerticalSpeed;
        }
        else
            velocity += world.Gravity * preset.TimeStep;
        landing.LandTime = world.CurrentTick.Index * world.DT + time;
        landing.LandVelocity = velocity;

        landing.IsInJump = time > 0;
        landing.ExpectedTimeToLand = landing.IsInJump ? time : 0;
        landing.ExpectedVerticalLandingSpeed = landing.IsInJump ? MathF.Abs(velocity.Y) : 0;
        if (landing.ExpectedVerticalLandingSpeed > 0)
            landing.LastVerticalLandingPredictedSpeed = landing.ExpectedVerticalLandingSpeed;
        landing.SurfaceSlope = MathHelper.SignedAngle(hit.SurfaceNormal, transform.Up, transform.Right);
    }

    /// <summary>Moves the capsule along the fall, step by step, until it touches something. `velocity` becomes that at
    /// the start of the last step, `time` the time at its end.</summary>
    static bool FollowFall(
        in ColliderInfo collider,
        in WorldContext world,
        in LandPredictPreset preset,
        Vector3 position,
        ref Vector3 velocity,
        out float time,
        out ColliderCastHit landing
    )
    {
        var hits = HitLists.Casts;
        var filter = collider.Filter;
        // Steps are counted instead of adding up the time: in a world that runs for days, adding a small step to its
        // clock would change nothing.
        var steps = MathF.Ceiling(preset.MaxPredictTime / preset.TimeStep - 1e-3f);
        for (var step = 1; step <= steps; step++)
        {
            var movement = velocity * preset.TimeStep;
            if (movement != Vector3.Zero)
                collider.Collider.CapsuleCastExtension(
                    world.PhysicsWorld,
                    position,
                    Vector3.Zero,
                    hits,
                    movement.NormalizeOrZero(),
                    movement.Length(),
                    filter,
                    QueryInteraction.IgnoreTriggers,
                    1
                );
            foreach (var hit in hits)
            {
                if (hit.Position == Vector3.Zero)
                    continue;
                time = step * preset.TimeStep;
                landing = hit;
                return true;
            }
            position += movement;
            velocity += world.Gravity * preset.TimeStep;
        }
        time = 0;
        landing = default;
        return false;
    }

    /// <summary>Calculates when a body that rises or falls reaches the height `targetY`, and its speed there. False
    /// when it never gets there.</summary>
    public static bool CalculateLadTimeAndVelocity(
        float y,
        float targetY,
        float speed,
        float gravity,
        out float time,
        out float landingSpeed
    )
    {
        var discriminant = speed * speed - 2 * gravity * (y - targetY);
        time = 0;
        landingSpeed = 0;
        if (discriminant < 0)
            return false;
        time = (-speed - MathF.Sqrt(discriminant)) / gravity;
        landingSpeed = speed + gravity * time;
        return true;
    }
}
