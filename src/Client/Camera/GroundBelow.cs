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

    Vector3 _last;

    public Vector3 Position { get; private set; }

    /// <summary>Whether the hero flies out of the level, though they have been above ground.</summary>
    public bool IsLost { get; private set; }

    public void Update(PhysicsWorld physics, Vector3 feet, Vector3 gravity, float delta)
    {
        var velocity = delta > 0 ? (feet - _last) / delta : Vector3.Zero;
        _last = feet;
        var start = feet + Vector3.UnitY * 0.5f;
        if (IsGround(physics, start, start - Vector3.UnitY * Deepest, out var hit))
        {
            Position = hit.Position;
            IsLost = false;
        }
        else
            IsLost = Position != default && !Lands(physics, start, velocity, gravity);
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
