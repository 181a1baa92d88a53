using Engine.Input;
using Engine.Netcode;
using Engine.Rendering;
using Engine.Scenes;
using Pexa.Client;
using Pexa.Client.Bootstrap;
using Pexa.Client.Infrastructure;
using Pexa.Client.Input;
using Pexa.Client.Network;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Match;
using Pexa.Hosted;
using Pexa.Local;
using Pexa.Platform;
using Pexa.Servers.Match;

namespace Pexa.Tests;

/// <summary>What the objects of the match's scene learn from a world that follows a server.</summary>
public sealed class MatchSceneOnlineTests
{
    sealed class CrashKeys : ICrashlyticsKeySetter
    {
        public List<string> Set { get; } = [];

        public void SetCustomKey(string key, string value) => Set.Add($"{key} {value}");
    }

    [Fact]
    public void The_scene_knows_the_ping_the_battle_and_the_clock()
    {
        using var match = new NetMatch(
            new MatchPlan
            {
                Level = "toybox",
                Guests = 1,
                BattleId = "b-7",
            }
        );
        var scene = NewScene();
        var keys = new CrashKeys();
        scene.Find<CrashlyticsCustomKeysUpdateReceiver>()!.SetDependency(keys);
        var client = Join(match, scene, LineQuality.Bad);
        var clock = default(SystemStateContext);
        var hasEnded = false;
        scene.Find<SystemStateObservable>()!.Subscribe(state => clock = state.Context, () => hasEnded = true);

        match.UntilPlay();

        Assert.InRange(scene.Find<INetworkStatusEventReceiver>()!.Rtt.Value, 100, 400);
        Assert.Equal(["battleId b-7", "roundNumber 1"], keys.Set);
        Assert.Equal(NetMatch.Now(client.World), clock.NetworkTime.ServerTick);

        client.World.Dispose();
        Assert.True(hasEnded);
    }

    [Fact]
    public void The_final_is_announced_before_the_client_has_joined_it()
    {
        using var match = new NetMatch(new MatchPlan { Level = "Toy Scuffle", Guests = 1 });
        var scene = NewScene();
        using var world = Join(match, scene, LineQuality.Good).World;
        var preloader = scene.Find<IPreloaderEventReceiver>()!;
        match.UntilPlay();
        match.LetHumansWin();

        match.Until(() => preloader.PreloaderState.Value == CorePreloaderState.LevelSelectPreloader);

        Assert.Equal((State.WaitLevel, true), (world.Singleton<ClientFlowState>().State, preloader.LastStage));
    }

    static SceneStage NewScene()
    {
        var scene = new SceneStage(new RenderScene()) { Strict = true };
        CoreMatchScene.Build(scene, new PexaInputControls(new InputDevices()));
        return scene;
    }

    static ClientMatch Join(NetMatch match, SceneStage scene, LineQuality line)
    {
        var services = LocalMatch.Services(new MatchContent(ShownMatch.Folder)) with
        {
            Network = match.Hosted.NewLine(line),
        };
        var flow = new ClientFlowState
        {
            Endpoint = match.Hosted.Address,
            PlayerCredentials = new() { PlayerId = 1 },
        };
        var client = new ClientMatch(ClientWorlds.CreateClientWorld(services, scene, flow));
        match.Stepped += () => HostedMatch.StepClient(client, NetMatch.Step);
        return client;
    }
}
