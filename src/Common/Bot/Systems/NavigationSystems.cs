/*
 * Carries navigation assets from loading through registration to removal, with components as the
 * state of each entity. In a tick, UnloadNavigationWeakRefSystem runs first, then
 * LoadNavigationWeakRefSystem, then LoadNavMeshSystem, all before the predicted group. A loaded
 * mesh becomes a NavMeshComponent with NavMeshNeedLoadTag, which makes LoadNavMeshSystem add it to
 * the NavMeshes singleton and keep the handle. Once NavigationCleanupPreventionTag is gone, the
 * handle and the asset are released.
 */
using Engine.Navigation;

namespace Pexa.Server.Bot.Systems;

/// <summary>Loads the navigation mesh and the links of a level, each as soon as it is available.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[Before<PredictedGroup>, Before<LoadNavMeshSystem>]
public sealed class LoadNavigationWeakRefSystem : SystemBase
{
    protected override void OnUpdate()
    {
        // Changes are recorded and played back after both loops, so that entities don't change
        // their components while the queries run over them.
        using var commands = World.NewCommands();
        foreach (var row in Query<WeakReferenceBotNavigationComponent>())
        {
            var graph = row.Get<WeakReferenceBotNavigationComponent>().WeakGraphRef;
            if (!IsLoaded(graph))
                continue;
            commands.Add(row.Entity, new BotNavigationProviderComponent { GraphWeakReference = graph });
            commands.Add<NavigationCleanupPreventionTag>(row.Entity);
            // Removing the reference ends the polling, so each asset is handed over once.
            commands.Remove<WeakReferenceBotNavigationComponent>(row.Entity);
        }
        foreach (var row in Query<WeakReferenceNavMeshData>())
        {
            var ground = row.Get<WeakReferenceNavMeshData>().WeakNavMeshRef;
            if (!IsLoaded(ground))
                continue;
            commands.Add(row.Entity, new NavMeshComponent { NavMeshWeakReference = ground });
            commands.Add<NavigationCleanupPreventionTag>(row.Entity);
            // LoadNavMeshSystem runs later in the same tick and finds this tag then, as the
            // commands have been played back.
            commands.Add<NavMeshNeedLoadTag>(row.Entity);
            commands.Remove<WeakReferenceNavMeshData>(row.Entity);
        }
        commands.Playback();
    }

    static bool IsLoaded<T>(Asset<T> asset)
        where T : class
    {
        // Only the first call starts loading; later ones just poll. The status is read again
        // below, so an asset that completes at once is used without waiting a tick.
        if (asset.Status == LoadStatus.NotStarted)
            asset.StartLoading();
        return asset.Status == LoadStatus.Completed;
    }
}

/// <summary>Registers the navigation mesh of a level, and moves it along with its entity.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[Before<PredictedGroup>]
public sealed class LoadNavMeshSystem : SystemBase
{
    protected override void OnCreate()
    {
        if (!World.HasSingleton<NavMeshes>())
            World.Create(new NavMeshes());
        Require<NavMeshComponent>();
    }

    protected override void OnUpdate()
    {
        var ground = World.Singleton<NavMeshes>();
        using var commands = World.NewCommands();
        foreach (var row in World.Query<NavMeshComponent, NavMeshNeedLoadTag>())
        {
            ref var mesh = ref row.Get<NavMeshComponent>();
            // The mesh can't be null here, as the tag is added only after loading has completed.
            // The handle is written into the component itself, because Release needs it later.
            mesh.Registration = ground.Add(mesh.NavMesh!);
            // Records the current transform as already applied, so only a later change moves the
            // mesh. An entity without a transform gets no instance component and stays where it
            // was registered.
            if (World.TryGet(row.Entity, out LocalTransform transform))
                commands.Add(
                    row.Entity,
                    new NavMeshDataInstanceComponent
                    {
                        Value = mesh.Registration,
                        LastPosition = transform.Position,
                        LastRotation = transform.Rotation,
                    }
                );
            commands.Remove<NavMeshNeedLoadTag>(row.Entity);
        }
        foreach (var row in World.Query<NavMeshComponent, LocalTransform, NavMeshDataInstanceComponent>())
        {
            ref var instance = ref row.Get<NavMeshDataInstanceComponent>();
            ref readonly var transform = ref row.Get<LocalTransform>();
            if (!HasTransformChanged(instance, transform))
                continue;
            var pose = new RigidTransform(transform.Rotation, transform.Position);
            // If there is no registration to move, the mesh is added at the new pose. Both copies
            // of the handle must change: Move uses the one in the instance, Release the one in
            // NavMeshComponent.
            if (!ground.Move(instance.Value, pose))
                instance.Value = row.Get<NavMeshComponent>().Registration = ground.Add(
                    row.Get<NavMeshComponent>().NavMesh!,
                    pose
                );
            instance.LastPosition = transform.Position;
            instance.LastRotation = transform.Rotation;
        }
        commands.Playback();
    }

    /// <summary>
    /// Compares exactly, without tolerance, so even the smallest movement counts. A NaN in the last
    /// position always counts as a change, which BakeNavigationSystem uses for new decks.
    /// </summary>
    public static bool HasTransformChanged(in NavMeshDataInstanceComponent instance, in LocalTransform transform) =>
        transform.Position != instance.LastPosition || transform.Rotation != instance.LastRotation;
}

/// <summary>Removes the navigation mesh and the links of an unloaded level.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[Before<PredictedGroup>, Before<LoadNavigationWeakRefSystem>]
public sealed class UnloadNavigationWeakRefSystem : SystemBase
{
    Query _grounds = null!,
        _graphs = null!;

    protected override void OnCreate()
    {
        // NavMeshComponent is a clean-up component and outlives the level, while the tag doesn't.
        // Having one without the other therefore marks what is left to release.
        _grounds = Query().All<NavMeshComponent>().Absent<NavigationCleanupPreventionTag>();
        _graphs = Query().All<BotNavigationProviderComponent>().Absent<NavigationCleanupPreventionTag>();
    }

    protected override void OnUpdate()
    {
        if (_grounds.IsEmpty && _graphs.IsEmpty)
            return;
        using var commands = World.NewCommands();
        // Must come before the components are removed, since they hold the handles and assets to
        // release.
        Release(_grounds, _graphs);
        foreach (var row in _grounds)
            commands.Remove<NavMeshComponent>(row.Entity);
        foreach (var row in _graphs)
            commands.Remove<BotNavigationProviderComponent>(row.Entity);
        commands.Playback();
    }

    /// <summary>
    /// Takes all meshes and graphs, tagged or not, because no later update would release them.
    /// </summary>
    protected override void OnDestroy() => Release(Query<NavMeshComponent>(), Query<BotNavigationProviderComponent>());

    void Release(Query grounds, Query graphs)
    {
        foreach (var row in grounds)
        {
            ref readonly var mesh = ref row.Get<NavMeshComponent>();
            // The singleton may already be gone when the world is torn down; the asset is released
            // even then.
            if (World.TrySingleton(out NavMeshes ground))
                ground.Remove(mesh.Registration);
            mesh.NavMeshWeakReference.Release();
        }
        foreach (var row in graphs)
            row.Get<BotNavigationProviderComponent>().GraphWeakReference.Release();
    }
}
