using Engine.Entities;

namespace Engine.Physics;

/// <summary>Brings the collision world up to date with the components, then moves the bodies that move by themselves
/// and finds what touches.</summary>
[InGroup<PhysicsGroup>]
[After<BeforePhysicsGroup>, Before<AfterPhysicsGroup>]
public sealed class PhysicsWorldSystem : SystemBase
{
    protected override void OnCreate()
    {
        if (!World.HasSingleton<PhysicsWorld>())
            World.Create(new PhysicsWorld());
    }

    protected override void OnUpdate()
    {
        var physics = World.Singleton<PhysicsWorld>();
        physics.Refresh(World);
        physics.Step(
            World,
            World.TrySingleton(out PhysicsStep rules) ? rules.Gravity : new PhysicsStep().Gravity,
            DeltaTime
        );
    }
}
