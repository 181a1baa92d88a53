/*
 * Builds the scene of a match, lets a client's world drive it while following a server, and checks
 * what its receivers report: ping, battle, clock, preloader and reconnecting. NewScene makes the
 * scene, and Join ties it to a new client and has that client stepped along with the match. The
 * tests then run the match and compare the receivers with the state of the worlds.
 */
using System.Numerics;
using Engine.Input;
using Engine.Netcode;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Client;
using Pexa.Client.Bootstrap;
using Pexa.Client.Infrastructure;
using Pexa.Client.Input;
using Pexa.Client.Network;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Character;
using Pexa.Common.Enums;
using Pexa.Common.Match;
using Pexa.Common.RPC;
using Pexa.Common.RPC.Cheats;
using Pexa.Hosted;
using Pexa.Local;
using Pexa.Platform;
using Pexa.Servers.Match;

namespace Pexa.Tests;

/// <summary>Tests what the objects of the match's scene are told by a world that follows a server.</summary>
public sealed class MatchSceneOnlineTests
{
    /// <summary>
    /// Keeps the keys in the order in which they are set, duplicates included, so a key that is set
    /// twice would show.
    /// </summary>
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
        // Given before the client joins, so that no key is missed.
        scene.Find<CrashlyticsCustomKeysUpdateReceiver>()!.SetDependency(keys);
        var client = Join(match, scene, match.Hosted.NewLine(LineQuality.Bad));
        var clock = default(SystemStateContext);
        var hasEnded = false;
        scene.Find<SystemStateObservable>()!.Subscribe(state => clock = state.Context, () => hasEnded = true);

        match.UntilPlay();

        Assert.InRange(scene.Find<INetworkStatusEventReceiver>()!.Rtt.Value, 100, 400);
        Assert.Equal(["battleId b-7", "roundNumber 1"], keys.Set);
        Assert.Equal(NetMatch.Now(client.World), clock.NetworkTime.ServerTick);

        // Disposing the world must complete the observable, which calls the second function passed
        // to Subscribe.
        client.World.Dispose();
        Assert.True(hasEnded);
    }

    [Fact]
    public void The_final_is_announced_before_the_client_has_joined_it()
    {
        using var match = new NetMatch(new MatchPlan { Level = "Toy Scuffle", Guests = 1 });
        var scene = NewScene();
        using var world = Join(match, scene, match.Hosted.NewLine(LineQuality.Good)).World;
        var preloader = scene.Find<IPreloaderEventReceiver>()!;
        match.UntilPlay();
        match.LetHumansWin();

        match.Until(() => preloader.PreloaderState.Value == CorePreloaderState.LevelSelectPreloader);

        // The preloader is already up while the client still waits for the level, and it knows
        // that this stage is the last.
        Assert.Equal((State.WaitLevel, true), (world.Singleton<ClientFlowState>().State, preloader.LastStage));
    }

    [Fact]
    public void Who_loses_the_server_is_told_at_once_and_not_shut_in_while_the_client_tries_again()
    {
        using var match = new NetMatch(
            new MatchPlan
            {
                Level = "toybox",
                Guests = 1,
                AllowsCheats = true,
            }
        );
        var scene = NewScene();
        var line = match.Hosted.NewLine(LineQuality.Good);
        using var world = Join(match, scene, line).World;
        var status = scene.Find<INetworkStatusEventReceiver>()!;
        var preloader = scene.Find<IPreloaderEventReceiver>()!;
        match.Until(() => world.Singleton<ClientFlowState>().State == State.Game);
        Assert.False(status.IsReconnecting.Value);
        // Added after Join, so it runs after the client's own step and sees the result of that
        // step.
        match.Stepped += () =>
            Assert.True(
                preloader.PreloaderState.Value != CorePreloaderState.None || world.Query<CharacterTag>().Count == 12,
                "The heroes are missing while the match is in sight."
            );

        // They have come back from a death, and gone on since then.
        match.UntilPlay();
        var player = match.PlayerWith(1);
        var id = match.Server.World.Get<Common.Requests.Identity>(player).ID;
        world.CreateRpcCommandRequest(new KillPlayerRpcRequest { PlayerId = id });
        match.Run(5);
        match.Server.World.Get<LocalTransform>(NetMatch.HeroOf(match.Server.World, player)).Position.Y += 3;
        match.Run(0.2);

        // The line is dead for 12 seconds from now. The runs of 1.2 and 9 below add up to 10.2, so
        // all checks up to the wait for State.Game fall within the gap.
        line.Quality = line.Quality with { Cut = (line.Age, line.Age + 12) };
        match.Run(1.2);
        var place = Place();
        Assert.True(status.IsReconnecting.Value);
        // With no answer for 1.2 seconds, the reported round trip has grown to about that silence,
        // in milliseconds.
        Assert.InRange(status.Rtt.Value, 1000, 1300);

        match.Run(9);
        // The hero must stay where he was while the client hears nothing, and the match stays in
        // sight, as no preloader covers it.
        Assert.Equal(place, Place());
        Assert.Equal(
            (State.WaitConnection, true, CorePreloaderState.None),
            (world.Singleton<ClientFlowState>().State, status.IsReconnecting.Value, preloader.PreloaderState.Value)
        );

        match.Until(() => world.Singleton<ClientFlowState>().State == State.Game);
        match.Run(0.1);
        Assert.False(status.IsReconnecting.Value);

        // Looks for the entity that is owned locally and has Health, which is the player's own
        // hero in the client's world.
        Vector3 Place() => world.WorldTransform(world.Query<OwnedLocally, Health>().First).Position;
    }

    static SceneStage NewScene()
    {
        var scene = new SceneStage(new RenderScene()) { Strict = true };
        CoreMatchScene.Build(scene, new PexaInputControls(new InputDevices()));
        return scene;
    }

    /// <summary>
    /// Adds a client that is made here around the given scene. Nobody else steps it, so it is
    /// hooked to Stepped and advances by the same step as the match. Its PlayerId 1 is the one by
    /// which the tests find the player on the server.
    /// </summary>
    static ClientMatch Join(NetMatch match, SceneStage scene, INetwork line)
    {
        var services = LocalMatch.Services(new MatchContent(ShownMatch.Folder)) with { Network = line };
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
