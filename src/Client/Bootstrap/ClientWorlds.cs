using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Replication;
using Pexa.Common.Utils;
using Pexa.Utils.Random;

namespace Pexa.Client.Bootstrap;

/// <summary>Creates the world that a match has on the player's machine. The caller must step it each frame.</summary>
public static class ClientWorlds
{
    /// <summary>Creates a world that follows a match server.</summary>
    /// <param name="scene">Scene with the cameras and controls of the match; without one there is no player
    /// input.</param>
    public static World CreateClientWorld(ClientServices services, SceneStage? scene, in ClientFlowState flow)
    {
        var world = new World("ClientWorld", WorldRole.Client);
        world.Create(flow);
        Fill(world, WorldKind.Client, services, scene);
        _ = new NetworkClient(world, MatchProtocol.Protocol, services.Content.RulesVersion, services.Network);
        services.Prepare?.Invoke(world);
        return world;
    }

    /// <summary>Creates the world of a solo match, which runs the rules of both client and server. It waits for
    /// <see cref="StartSingleBattle"/>.</summary>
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

    /// <param name="level">Name of a level in the level table, or of a map; blank for any level.</param>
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
