using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Replication;
using Pexa.Common.Utils;
using Pexa.Utils.Random;

namespace Pexa.Client.Bootstrap;

/// <summary>Makes the one world that a match has on a player's machine. Whoever runs frames steps it.</summary>
public static class ClientWorlds
{
    /// <summary>A world that follows a server.</summary>
    /// <param name="scene">The cameras and controls of the match; without it nobody steers.</param>
    public static World CreateClientWorld(ClientServices services, SceneStage? scene, in ClientFlowState flow)
    {
        var world = new World("ClientWorld", WorldRole.Client);
        world.Create(flow);
        Fill(world, WorldKind.Client, services, scene);
        _ = new NetworkClient(world, MatchProtocol.Protocol, services.Content.RulesVersion, services.Network);
        services.Prepare?.Invoke(world);
        return world;
    }

    /// <summary>A world with the rules of both sides. It waits for <see cref="StartSingleBattle"/>.</summary>
    /// <inheritdoc cref="CreateClientWorld"/>
    public static World CreateLocalWorld(ClientServices services, SceneStage? scene, in ClientFlowState flow)
    {
        var world = new World("LocalWorld");
        world.Create(new WorldSeed(services.Seed ?? SeedGenerator.SeedFromUnixTime()));
        world.Create(new SinglePlayer());
        world.Create(flow);
        Fill(world, WorldKind.Local | WorldKind.Client, services, scene);
        _ = new LocalTicks(world);
        services.Prepare?.Invoke(world);
        return world;
    }

    /// <param name="level">A level of the table, or a map; blank for any level.</param>
    public static void StartSingleBattle(World world, string? level, PlayerSetup player)
    {
        world.Create(LevelOptions.For(level, world.Singleton<WorldSeed>().Value));
        player.AddTo(world, world.Create(new PlayerInfoSource()));
    }

    static void Fill(World world, WorldKind kinds, ClientServices services, SceneStage? scene)
    {
        WorldAllocatorSystem.CreateAllocator(world);
        if (scene != null)
            world.Create(new SceneStageLink(scene));
        services.Content.AddTo(world);

        if (services.IsShown)
            kinds |= WorldKind.Presentation;
        world.AddSystems(
            World.FindSystems(
                kinds,
                typeof(World).Assembly,
                typeof(MatchContent).Assembly,
                typeof(ClientWorlds).Assembly,
                services.OfflineFlow
            )
        );
        if (!services.IsShown)
            world.AddSystem<UnseenMatchSystem>();
        else if (services.Sound is { } sound && scene != null)
        {
            world.Create(new RenderSceneLink(scene.Picture));
            MatchPresentation.AddTo(world, services.Content, sound);
        }
    }
}
