using Engine.Hosting;
using Engine.Reactive;
using Engine.Rendering;
using Engine.Scenes;
using Pexa.Client.Bootstrap;
using Pexa.Client.Network;
using Pexa.Common.LevelManagement;
using Pexa.Common.Messages;
using Pexa.Common.Network;
using Pexa.Local;

namespace Pexa.Tests;

[Collection(nameof(ShownMatch))]
public sealed class ClientEntryPointTests
{
    [Fact]
    public void A_match_that_is_stopped_has_no_more_frames_and_goes_with_the_next_one()
    {
        using var host = new GameHost { Strict = true };
        var scene = new SceneStage(new RenderScene()) { Strict = true };
        host.Add(scene);
        var said = new List<string>();
        using var started = MessageBroker.Default.Receive<StartClientGameMessage>().Subscribe(_ => said.Add("started"));
        using var gone = MessageBroker.Default.Receive<DisposeCoreWorldMessage>().Subscribe(_ => said.Add("gone"));
        ClientEntryPoint.LaunchOptions = new() { SinglePlayer = true, Level = "  " };
        var entry = scene.Create("entry").Add<ClientEntryPoint>();
        entry.SetDependency(LocalMatch.Services(ShownMatch.Content));
        host.RunFrames(2);
        var world = entry.Instance!.World!;
        Assert.Equal("", world.Singleton<LevelOptions>().LevelName.Value);
        Assert.Equal(
            (State.Connect, ErrorCode.NoError),
            (world.Singleton<ClientFlowState>().State, world.Singleton<ClientFlowState>().Error.Code)
        );

        MessageBroker.Default.Publish(new StopClientGameMessage());
        entry.Object.Destroy();

        Assert.Equal((false, null, null), (world.IsDisposed, entry.Instance, ClientEntryPoint.LaunchOptions));
        host.RunFrames(2);
        Assert.True(world.IsDisposed);
        Assert.Equal(["started", "gone"], said);
    }
}
