using Engine.Entities;
using Engine.Physics;
using Engine.Transforms;

namespace Engine.Character;

/// <summary>Records the transforms of ridable bodies. A game that moves its bodies by a timetable writes both
/// transforms itself, after this system.</summary>
[InGroup<AfterPhysicsGroup>(First = true)]
public sealed class TrackedTransformSystem : SystemBase
{
    protected override void OnCreate() => Require<TrackedTransform>();

    protected override void OnUpdate()
    {
        foreach (var row in Query<TrackedTransform>())
        {
            ref var tracked = ref row.Get<TrackedTransform>();
            tracked.PreviousFixedRateTransform = tracked.CurrentFixedRateTransform;
            tracked.CurrentFixedRateTransform = World.WorldTransform(row.Entity).Rigid;
        }
    }
}

/// <summary>For systems that position characters in another way than by walking. It runs after the collision world is
/// up to date.</summary>
[InGroup<AfterPhysicsGroup>(Last = true)]
public sealed class CharacterUpdateGroup : SystemGroup;

/// <summary>Applies the pushes of all characters to the bodies that they push.</summary>
[InGroup<PredictedFixedStepGroup>(Last = true)]
public sealed class DeferredImpulseSystem : SystemBase
{
    protected override void OnCreate() => Require<DeferredImpulse>();

    protected override void OnUpdate()
    {
        foreach (var row in Query<DeferredImpulse>())
        {
            var impulses = row.Buffer<DeferredImpulse>();
            foreach (ref readonly var impulse in impulses)
            {
                if (World.Has<PhysicsVelocity>(impulse.OnEntity))
                {
                    ref var velocity = ref World.Get<PhysicsVelocity>(impulse.OnEntity);
                    velocity.Linear += impulse.LinearVelocityChange;
                    velocity.Angular += impulse.AngularVelocityChange;
                }
                if (World.Has<LocalTransform>(impulse.OnEntity))
                    World.Get<LocalTransform>(impulse.OnEntity).Position += impulse.Displacement;
            }
            impulses.Clear();
        }
    }
}
