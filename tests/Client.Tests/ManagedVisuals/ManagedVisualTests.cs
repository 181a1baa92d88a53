/*
 * Checks how the scene object that an entity gets through its ManagedVisualComponent shares the
 * entity's life: it moves with it, hides while it is disabled, and at its end is either reused or
 * destroyed. Two tests change the world of a ShownMatch, run some frames and look at an object
 * that they took hold of earlier. The third needs no match: it puts a particle sink into a scene
 * of its own and lets a GameHost run that.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Scenes;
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
        // The pool hangs on an entity of its own, which names the same template as the entities
        // that Spawn makes.
        world.Add<CreateObjectPool>(world.Create(new ManagedVisualComponent { Visual = template }));
        var first = Spawn();
        // Taken while the entity lives, as its components can't be read once it is destroyed.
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

    [Fact]
    public void A_copy_that_is_not_pooled_hides_with_its_entity_and_goes_with_it()
    {
        using var match = new ShownMatch("toybox");
        var world = match.World;
        var entity = world.Create(new ManagedVisualComponent { Visual = match.Scene.Create("Spark") });
        world.Add(entity, LocalTransform.Identity);
        world.Add<LocalToWorld>(entity);
        match.Run(2);
        var visual = world.Get<ManagedVisualTransform>(entity).ManagedObjectFacade.Object;

        world.Add<Disabled>(entity);
        match.Run();
        Assert.False(visual.Active);
        world.Remove<Disabled>(entity);
        match.Run();
        Assert.True(visual.Active);

        world.Destroy(entity);
        match.Run(2);
        Assert.True(visual.IsDestroyed);
    }

    [Fact]
    public void Particles_end_where_they_reach_the_object()
    {
        var scene = new SceneStage(new RenderScene()) { Strict = true };
        var particles = new ParticleSystem(null, new ParticleRecipe { Emitters = [new EmitterRecipe()] });
        // The sink stands at height 2 and reaches 0.5 far. 2.25 and 1.75 are each 0.25 away and
        // end, whereas 2.5 is exactly 0.5 away and stays, so the limit itself is out of reach.
        foreach (var height in (float[])[2.25f, 2.5f, 1.75f])
            particles.Clouds[0].Add().Position = new Vector3(0, height, 0);
        var sink = scene.Create("Sink").Add<DestroyParticleInPlace>();
        sink.Object.Local.Position = new Vector3(0, 2, 0);
        sink.Particles = particles;
        sink.Distance = 0.5f;
        var ended = new List<float>();
        sink.ParticleDied += died => ended.Add(died.Y);

        using var host = new GameHost { Strict = true };
        host.Add(scene);
        host.RunFrames(2);

        // Sorted first, so that the test doesn't depend on the order in which the particles end.
        Assert.Equal([1.75f, 2.25f], ended.Order());
        Assert.Equal(1, particles.ParticleCount);
    }
}
