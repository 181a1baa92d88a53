using Engine.Cameras;
using Engine.Physics;

namespace Pexa.Client.Camera;

/// <summary>Remembers the ground that the filmed hero was above last, and sees when they will never reach any again.</summary>
sealed class GroundBelow
{
    /// <summary>Metres; ground that is deeper below the hero is none.</summary>
    const float Deepest = 25;

    /// <summary>Seconds of flight that are foreseen, and the length of each step.</summary>
    const float Foresight = 1.8f,
        Step = 0.15f;

    static readonly CollisionFilter Ground = new(
        EngineConstants.Physics.Default,
        EngineConstants.Physics.Default | EngineConstants.Physics.Floor
    );

    /// <summary>Metres a second; whoever sinks faster than that holds on to nothing.</summary>
    const float FreeFall = 8;

    Vector3 _last;

    /// <summary>Upwards: metres a second, and by how much that changes in a second.</summary>
    float _speed,
        _pull;

    public Vector3 Position { get; private set; }

    /// <summary>Whether the hero flies out of the level, though they have been above ground.</summary>
    public bool IsLost { get; private set; }

    public void Update(PhysicsWorld physics, Vector3 feet, Vector3 gravity, float delta)
    {
        if (delta <= 0)
            return;
        var velocity = (feet - _last) / delta;
        _pull += Damping.Damp((velocity.Y - _speed) / delta - _pull, 0.25f, delta);
        _speed = velocity.Y;
        _last = feet;
        // On a rope, a rail or a ledge, nobody is pulled down.
        var isFlying = _pull < gravity.Y / 2 || _speed < -FreeFall;
        var start = feet + Vector3.UnitY * 0.5f;
        if (IsGround(physics, start, start - Vector3.UnitY * Deepest, out var hit))
        {
            Position = hit.Position;
            IsLost = false;
        }
        else
            IsLost = isFlying && Position != default && !Lands(physics, start, velocity, gravity);
    }

    static bool Lands(PhysicsWorld physics, Vector3 start, Vector3 velocity, Vector3 gravity)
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
