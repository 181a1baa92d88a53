using Engine.Entities;

namespace Engine.Physics;

/// <summary>Brings the collision world up to date with the components, then moves the bodies that move by themselves and
/// finds what touches.</summary>
[InGroup<PhysicsGroup>]
public sealed class PhysicsWorldSystem : SystemBase
{
    protected override void OnCreate() => World.SetSingleton(new PhysicsWorld());

    protected override void OnUpdate() => throw new NotImplementedException();
}
