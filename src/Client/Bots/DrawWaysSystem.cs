using Pexa.Common.Bot;
using Pexa.Common.Spawn.Components;
using Pexa.Common.Spawn.Systems;

namespace Pexa.Client.Bots;

/// <summary>Singleton that makes <see cref="DrawWaysSystem"/> draw.</summary>
public struct DrawWays : IComponent;

/// <summary>Debug view for level designers: draws the spawn points and, if the bots run in this world, their walkable
/// areas, the links between these and the current step of each bot.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class DrawWaysSystem : SystemBase
{
    static readonly Color Links = new(0.1f, 0.1f, 0.3f),
        Rides = new(1, 0.5f, 0);

    protected override void OnCreate()
    {
        Require<DrawWays>();
        Require<RenderSceneLink>();
    }

    protected override void OnUpdate()
    {
        var lines = World.Singleton<RenderSceneLink>().Scene.Debug;
        foreach (var row in World.Query<SpawnPointSetup, LocalTransform>())
            row.Get<SpawnPointSetup>().Draw(lines, World.WorldTransform(row.Entity));
        if (World.TrySingleton(out RespawnSystemPreset spawns))
            RespawnPointsSystem.DebugDraw(lines, spawns, duration: 0);

        if (!World.TrySingleton<BehaviorTreeManager>(out var bots) || bots.NavigationLinks is not { } graph)
            return;
        bots.DebugLines = lines;
        foreach (var area in graph.Areas)
            area.DebugDraw(lines, Links);
        foreach (var link in graph.Graph)
            link.DebugDraw(lines, Links);
        foreach (var ride in graph.Rides)
            ride.DebugDraw(lines, Rides);
    }

    protected override void OnStopRunning()
    {
        if (World.TrySingleton<BehaviorTreeManager>(out var bots))
            bots.DebugLines = null;
    }
}
