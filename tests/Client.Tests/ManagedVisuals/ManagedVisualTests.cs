using System.Numerics;
using Engine.Entities;
using Engine.Transforms;
using Pexa.Client;

namespace Pexa.Tests;

[Collection(nameof(ShownMatch))]
public class ManagedVisualTests
{
    [Fact]
    public void An_object_follows_its_entity_and_serves_the_next_one_afterwards()
    {
        using var match = new ShownMatch("toybox");
        var world = match.World;
        var template = match.Scene.Create("Spark");
        template.Add<ManagedObjectFacade>();
        world.Add<CreateObjectPool>(world.Create(new ManagedVisualComponent { Visual = template }));
        var first = Spawn();
        var visual = world.Get<ManagedVisualTransform>(first).ManagedObjectFacade.Object;

        world.Get<LocalTransform>(first).Position = Vector3.UnitX;
        match.Run();
        Assert.Equal(Vector3.UnitX, visual.World.Position);

        world.Destroy(first);
        match.Run(2);
        Assert.Same(visual, world.Get<ManagedVisualTransform>(Spawn()).ManagedObjectFacade.Object);

        Entity Spawn()
        {
            var entity = world.Create(new ManagedVisualComponent { Visual = template });
            world.Add(entity, LocalTransform.Identity);
            world.Add<LocalToWorld>(entity);
            world.Add<PoolableObject>(entity);
            match.Run(2);
            return entity;
        }
    }
}
