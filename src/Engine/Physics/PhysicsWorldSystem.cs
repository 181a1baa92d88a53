using Engine.Entities;

namespace Engine.Physics;

/// <summary>Updates the physics world from the components, then moves the bodies that have a velocity, and finds all
/// contacts.</summary>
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
