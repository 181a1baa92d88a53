/*
 * Checks that a strict host lets an exception out of `RunFrames` instead of swallowing it, once
 * from a system in a world and once from a behaviour on a stage. The exception must arrive
 * unwrapped, because `Assert.Throws` accepts the exact type and no other.
 */
using Engine.Entities;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.Tests;

public class StrictHostTests
{
    sealed class FailingSystem : SystemBase
    {
        protected override void OnUpdate() => throw new TimeoutException();
    }

    sealed class FailingBehaviour : SceneBehaviour
    {
        protected override void OnFrame(in FrameTime time) => throw new TimeoutException();
    }

    [Fact]
    public void A_system_that_throws_ends_the_run()
    {
        using var host = new GameHost { Strict = true };
        var world = new World("Test");
        // Sets no `OnError` on the world, so the host alone decides what becomes of the exception.
        world.AddSystem<FailingSystem>();
        host.Add(world);
        Assert.Throws<TimeoutException>(() => host.RunFrames(1));
    }

    [Fact]
    public void A_behaviour_that_throws_ends_the_run()
    {
        using var host = new GameHost { Strict = true };
        var stage = new SceneStage(new RenderScene());
        stage.Create("Test").Add<FailingBehaviour>();
        host.Add(stage);
        Assert.Throws<TimeoutException>(() => host.RunFrames(1));
    }
}
