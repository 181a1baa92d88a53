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

    Vector3 _lastFeet;

    /// <summary>Upward speed in metres a second, and its smoothed change in a second.</summary>
    float _verticalSpeed,
        _verticalAcceleration;

    public Vector3 Position { get; private set; }

    /// <summary>Whether the hero has left the ground and will fall out of the level.</summary>
    public bool IsLost { get; private set; }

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
        if (IsGround(physics, start, start - Vector3.UnitY * Deepest, out var hit))
        {
            Position = hit.Position;
            IsLost = false;
        }
        else
            IsLost = isFlying && Position != default && !WillLand(physics, start, velocity, gravity);
    }

    static bool WillLand(PhysicsWorld physics, Vector3 start, Vector3 velocity, Vector3 gravity)
    {
        for (var time = 0f; time < Foresight; time += Step)
        {
            var next = start + velocity * Step + gravity * (Step * Step / 2);
            if (IsGround(physics, start, next, out _))
                return true;
            start = next;
            velocity += gravity * Step;
        }
        return IsGround(physics, start, start - Vector3.UnitY * Deepest, out _);
    }

    static bool IsGround(PhysicsWorld physics, Vector3 from, Vector3 to, out RayHit hit) =>
        physics.CastRay(from, to, Ground, out hit, QueryInteraction.IgnoreTriggers);
}
