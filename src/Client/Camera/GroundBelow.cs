using Engine.Cameras;
using Engine.Physics;

namespace Pexa.Client.Camera;

/// <summary>Remembers the last ground below the hero that the camera follows, and notices when the hero falls out of
/// the level.</summary>
sealed class GroundBelow
{
    /// <summary>Metres below the hero; deeper ground doesn't count.</summary>
    const float Deepest = 25;

    /// <summary>Seconds of flight that are predicted, and the seconds of each step of the prediction.</summary>
    const float Foresight = 1.8f,
        Step = 0.15f;

    static readonly CollisionFilter Ground = new(
        EngineConstants.Physics.Default,
        EngineConstants.Physics.Default | EngineConstants.Physics.Floor
    );

    /// <summary>Metres a second. A hero who sinks faster isn't holding on to anything.</summary>
    const float FreeFall = 8;

    /// <summary>The upward part of a surface's normal. Heroes don't land on steeper surfaces.</summary>
    const float SteepestGround = 0.4f;

    Vector3 _lastFeet;
    Vector3? _lastGround;

    /// <summary>Upward speed in metres a second, and its smoothed change in a second.</summary>
    float _verticalSpeed,
        _verticalAcceleration;

    /// <summary>The last ground that was below a hero who will fall out of the level; null if they won't.</summary>
    public Vector3? LostGround { get; private set; }

    public void Update(PhysicsWorld physics, Vector3 feet, Vector3 gravity, float delta)
    {
        if (delta <= 0)
            return;
        var velocity = (feet - _lastFeet) / delta;
        _verticalAcceleration += Damping.Damp(
            (velocity.Y - _verticalSpeed) / delta - _verticalAcceleration,
            0.25f,
            delta
        );
        _verticalSpeed = velocity.Y;
        _lastFeet = feet;
        // Heroes on a rope, a rail or a ledge don't accelerate downwards.
        var isFlying = _verticalAcceleration < gravity.Y / 2 || _verticalSpeed < -FreeFall;
        var start = feet + Vector3.UnitY * 0.5f;
        if (Hits(physics, start, start - Vector3.UnitY * Deepest, out var hit))
        {
            _lastGround = hit.Position;
            LostGround = null;
        }
        else
            LostGround = isFlying && !WillLand(physics, start, velocity, gravity) ? _lastGround : null;
    }

    static bool WillLand(PhysicsWorld physics, Vector3 start, Vector3 velocity, Vector3 gravity)
    {
        for (var time = 0f; time < Foresight; time += Step)
        {
            var next = start + velocity * Step + gravity * (Step * Step / 2);
            if (Hits(physics, start, next, out var hit))
            {
                if (hit.SurfaceNormal.Y > SteepestGround)
                    return true;
                // The hero bumps into a wall, and goes on falling along it.
                next = start with
                {
                    Y = next.Y,
                };
                velocity = velocity with { X = 0, Z = 0 };
            }
            start = next;
            velocity += gravity * Step;
        }
        return Hits(physics, start, start - Vector3.UnitY * Deepest, out _);
    }

    static bool Hits(PhysicsWorld physics, Vector3 from, Vector3 to, out RayHit hit) =>
        physics.CastRay(from, to, Ground, out hit, QueryInteraction.IgnoreTriggers);
}
