using Engine.Entities;
using Engine.Physics;

namespace Engine.Character;

/// <summary>What all characters of one update share. Made once by a system, refreshed each time it runs.</summary>
public sealed class CharacterUpdateContext(World world)
{
    internal readonly List<ColliderCastHit> Casts = [];
    internal readonly List<DistanceHit> Overlaps = [];

    public World World => world;
    public PhysicsWorld Physics { get; private set; } = null!;
    public float DeltaTime { get; private set; }
    public double Elapsed { get; private set; }

    public void Refresh()
    {
        Physics = world.Singleton<PhysicsWorld>();
        (Elapsed, DeltaTime) = world.Time;
    }
}
