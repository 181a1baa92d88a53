/*
 * Turns a ManagedVisualComponent into a scene object and keeps that object in step with its
 * entity. Each update first registers pools, then spawns waiting visuals, then moves or hides
 * those already linked; pools come first so that a visual can use its pool in the same frame.
 * Component changes go through the PresentationEcb buffer, so a visual spawned now joins the last
 * step only after the buffer has been played.
 */
using Pexa.Common.Base;

namespace Pexa.Client;

/// <summary>Creates the scene objects that show entities, moves them with the entities, and hides them while the
/// entities are disabled.</summary>
[RunsIn(WorldKind.Client)]
[InGroup<PresentationGroup>]
public sealed class ManagedVisualPresentationSystem : SystemBase
{
    /// <summary>Number of idle objects that the pool keeps of each template.</summary>
    const int PoolSize = 12;

    /// <summary>
    /// Templates already registered with the pool. It prevents a second registration and tells
    /// Spawn whether a pooled copy can be had.
    /// </summary>
    readonly HashSet<SceneObject> _pooled = [];
    SceneObjectPool? _pool;
    Query _wantPools = null!,
        _waiting = null!,
        _shown = null!;

    protected override void OnCreate()
    {
        _wantPools = Query().All<CreateObjectPool, ManagedVisualComponent>().IncludeTemplates().IncludeDisabled();
        // Disabled entities aren't included, so their visual is created only once they are
        // enabled.
        _waiting = World.Query<LocalToWorld, ManagedVisualComponent>();
        _shown = Query().All<LocalTransform, LocalToWorld, ManagedVisualTransform>().IncludeDisabled();
        Require<SceneStageLink>();
        Require(
            Query().Any<ManagedVisualComponent>().Any<ManagedVisualTransform>().IncludeTemplates().IncludeDisabled(),
            "a managed visual"
        );
    }

    protected override void OnDestroy() => _pool?.Dispose();

    protected override void OnUpdate()
    {
        var stage = World.Singleton<SceneStageLink>().Stage;
        var commands = World.Commands<PresentationEcb>();
        _pool ??= new SceneObjectPool(stage);

        foreach (var row in _wantPools)
        {
            if (row.Get<ManagedVisualComponent>().Visual is { IsDestroyed: false } template && _pooled.Add(template))
                _pool.Register<ManagedObjectFacade>(template, PoolSize);
            // Removed even if the template was missing or already registered, so a request is
            // handled once.
            commands.Remove<CreateObjectPool>(row.Entity);
        }

        foreach (var row in _waiting)
            Spawn(row, stage, commands);

        foreach (var row in _shown)
        {
            var facade = row.Get<ManagedVisualTransform>().ManagedObjectFacade;
            if (row.Has<Disabled>())
            {
                facade.Deactivate();
                continue;
            }

            // One NaN coordinate makes the squared length NaN. The object then keeps its last
            // pose.
            if (!float.IsNaN(row.Get<LocalTransform>().Position.LengthSquared()))
                facade.SynchronizePositionWithEntity(row.Get<LocalToWorld>());
            // Comes after the move, because activating clears the trail; in the other order it
            // could draw a streak from the old place.
            facade.Activate();
        }
    }

    void Spawn(in Row row, SceneStage stage, CommandBuffer commands)
    {
        // Recorded before the test below, so an entity without a usable visual isn't tried again
        // in every frame. The component can still be read, as the removal happens later.
        commands.Remove<ManagedVisualComponent>(row.Entity);
        if (row.Get<ManagedVisualComponent>().Visual is not { IsDestroyed: false } template)
            return;

        var wantsPool = row.IsEnabled<PoolableObject>();
        var hasPool = _pooled.Contains(template);
        if (wantsPool && !hasPool)
            Log.Once(
                LogLevel.Warning,
                $"{template.Name} isn't registered in the pool; plain copies are made. Give its template {nameof(CreateObjectPool)}."
            );

        var facade =
            wantsPool && hasPool
                ? _pool!.Spawn<ManagedObjectFacade>(template)
                : template.Copy(stage).GetOrAdd<ManagedObjectFacade>();
        // The entity isn't in _shown yet, so without this the object would first appear at the
        // wrong place.
        facade.SynchronizePositionWithEntity(row.Get<LocalToWorld>());
        commands.Add(row.Entity, new ManagedVisualTransform(facade));
        commands.Add(row.Entity, new ReleaseObjectComponent { SceneObjectRef = facade.Object });
    }
}
