using System.Numerics;
using Engine.Entities;
using Engine.Physics;
using Engine.Transforms;

namespace Engine.Character;

/// <summary>Data that all characters share in an update. A system creates it once, and refreshes it each time it
/// runs.</summary>
public sealed class CharacterUpdateContext(World world)
{
    /// <summary>A ridable body that moved in this tick, with the bounds of the whole movement.</summary>
    internal struct MovedBody
    {
        public int Index;
        public RigidTransform Previous,
            Current;
        public Aabb Swept;
    }

    internal readonly Search Search = new();

    /// <summary>A second search, for use while the hits of the first one are still being read.</summary>
    internal readonly Search Probe = new();
    MovedBody[] moved = new MovedBody[16];
    int movedCount;

    public World World => world;
    public PhysicsWorld Physics { get; private set; } = null!;
    public float DeltaTime { get; private set; }
    public double Elapsed { get; private set; }

    internal ReadOnlySpan<MovedBody> Moved => moved.AsSpan(0, movedCount);

    public void Refresh()
    {
        Physics = world.Singleton<PhysicsWorld>();
        Elapsed = world.Time.Elapsed;
        DeltaTime = world.Time.Delta;
        movedCount = 0;
        for (var index = Physics.FirstMovingBody; index < Physics.BodyCount; index++)
        {
            ref readonly var body = ref Physics.Body(index);
            if (!world.TryGet(body.Entity, out TrackedTransform tracked))
                continue;
            var previous = tracked.PreviousFixedRateTransform;
            var current = tracked.CurrentFixedRateTransform;
            if (previous.pos == current.pos && previous.rot == current.rot)
                continue;
            if (movedCount == moved.Length)
                Array.Resize(ref moved, movedCount * 2);
            moved[movedCount++] = new MovedBody
            {
                Index = index,
                Previous = previous,
                Current = current,
                Swept = body
                    .Collider.BoundsAt(previous, body.Scale)
                    .Including(body.Collider.BoundsAt(current, body.Scale)),
            };
        }
    }
}
