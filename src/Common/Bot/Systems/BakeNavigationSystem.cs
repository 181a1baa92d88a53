/*
 * Bakes bot navigation whenever the loaded level's scene entity changes. OnUpdate starts the bake,
 * polls its task in later updates and publishes the result once. StartBake reads the live world
 * before the task starts and gathers what it finds into a Site, from which Bake then works on a
 * worker. Publish only puts assets on entities; LoadNavigationWeakRefSystem and LoadNavMeshSystem
 * take them from there. The fields _platforms and _rides are filled by StartBake and read by
 * Publish, so they must belong to the same bake.
 */
using Engine.Character;
using Engine.Navigation;
using Engine.Scenes;
using MovingPlatform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Server.Bot.Systems;

/// <summary>Calculates the navigation of a new map for the bots: the navigation mesh, and the links between its
/// islands. So nobody has to draw it. For a map that was loaded before, the earlier result is used.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<LateSimulationGroup>]
[After<LevelLoadSystem>]
public sealed class BakeNavigationSystem : SystemBase
{
    /// <summary>Collision filter for the static level, without heroes and without attack colliders.</summary>
    static readonly CollisionFilter Scenery = new(
        EngineConstants.Physics.CharacterController,
        EngineConstants.Physics.Default | EngineConstants.Physics.Floor
    );

    /// <summary>Copy of everything that the bake needs from the world, so that it can run on a worker thread.</summary>
    sealed record Site(
        World StaticWorld,
        Aabb Area,
        List<RidablePlatform> Platforms,
        List<RidableLine> Lines,
        List<GraphCreatorNavLink> AuthoredLinks
    );

    /// <summary>
    /// Scene whose bake was started last. It is set before the bake ends, so that a level starts
    /// one bake and not one in every update.
    /// </summary>
    Entity _baked;
    Task<(NavMeshData ground, GraphSceneBehaviour graph)>? _baking;
    /// <summary>
    /// Parallel to _rides: platform i belongs to entity i. Each bake gets a new list instead of
    /// clearing this one, which an earlier worker may still be reading.
    /// </summary>
    List<RidablePlatform> _platforms = [];
    List<Entity> _rides = [];

    protected override void OnCreate()
    {
        Require<BotsEnabled>();
        Require<BehaviorTreeManager>();
        Require<LevelMapLoaded>();
    }

    protected override void OnUpdate()
    {
        var scene = World.Singleton<LoadLevelSystemData>().SceneEntity;
        if (!World.Exists(scene))
            return;
        if (scene != _baked)
        {
            _baked = scene;
            // Replaces a task that still runs for an earlier scene. Its result is then dropped, so
            // it can't be published into the wrong level.
            _baking = StartBake();
        }
        if (_baking is not { IsCompleted: true } done)
            return;
        // Cleared before the result is read: if the bake failed, GetResult throws its exception in
        // this one update, and the bake isn't started again for the same scene.
        _baking = null;
        Publish(scene, done.GetAwaiter().GetResult());
    }

    Task<(NavMeshData, GraphSceneBehaviour)> StartBake()
    {
        var content = World.Singleton<BehaviorTreeManager>().Content;
        var staticWorld = new World("Survey");
        var (area, key) = CopyStaticColliders(staticWorld);
        (_platforms, _rides) = FindPlatforms(content);
        // The two empty lists are filled below. That must be finished before the task starts,
        // because the worker reads them without a lock.
        var site = new Site(staticWorld, area, _platforms, [], []);
        foreach (var row in World.Query<SplineBlobAssetComponent>())
        {
            ref readonly var ride = ref row.Get<SplineBlobAssetComponent>();
            var isRail = ride.Type == content.Settings.Rail;
            if (isRail || ride.Type == content.Settings.Rope)
                site.Lines.Add(new RidableLine(NativeSplineBlob.CreateNativeSpline(ride.Spline), isRail));
        }
        foreach (var row in World.Query<AuthoredBotWay>())
            site.AuthoredLinks.Add(row.Get<AuthoredBotWay>().Link);
        return BackgroundLoading.Run<(NavMeshData, GraphSceneBehaviour)>(
            World,
            () =>
            {
                // The worker disposes the copied world, even if Bake throws or an earlier result
                // makes Bake unnecessary.
                using (staticWorld)
                    return content.NavigationOf(key, () => Bake(site, content));
            }
        );
    }

    void Publish(Entity scene, (NavMeshData ground, GraphSceneBehaviour graph) navigationData)
    {
        var navigation = World.Create(new SceneTag(scene));
        // LoadNavMeshSystem tracks only entities with a transform. Identity fits, because the
        // colliders were copied at their world transforms and the mesh is already in world space.
        World.Add(navigation, LocalTransform.Identity);
        World.Add(
            navigation,
            new WeakReferenceNavMeshData { WeakNavMeshRef = new Asset<NavMeshData>("ground", navigationData.ground) }
        );
        World.Add(
            navigation,
            new WeakReferenceBotNavigationComponent
            {
                WeakGraphRef = new Asset<GraphSceneBehaviour>("links", navigationData.graph),
            }
        );

        // Moving platforms take their navigation meshes along.
        for (var i = 0; i < _rides.Count; i++)
        {
            World.Add(
                _rides[i],
                new NavMeshComponent { NavMeshWeakReference = new Asset<NavMeshData>("deck", _platforms[i].Ground) }
            );
            // Without this tag, UnloadNavigationWeakRefSystem would take the deck for a leftover
            // of an unloaded level and remove its mesh.
            World.Add<NavigationCleanupPreventionTag>(_rides[i]);
            // NaN is unequal to every number, so HasTransformChanged is true at the first check.
            // LoadNavMeshSystem then registers the deck at the platform's current pose, although
            // it has no NavMeshNeedLoadTag.
            World.Add(_rides[i], new NavMeshDataInstanceComponent { LastPosition = new Vector3(float.NaN) });
        }
    }

    /// <summary>Copies the colliders that don't move into a world of their own. Returns their bounding box, and a key
    /// that identifies the map.</summary>
    (Aabb, Hash128) CopyStaticColliders(World staticWorld)
    {
        var area = Aabb.Empty;
        var key = default(Hash128);
        foreach (var row in World.Query<PhysicsCollider, LocalTransform>())
        {
            if (row.Get<PhysicsCollider>().Value is not { } collider || IsMoving(row) || row.Has<IgnoredByBots>())
                continue;
            var transform = World.WorldTransform(row.Entity);
            var copy = staticWorld.Create(transform);
            staticWorld.Add(copy, new PhysicsCollider(collider));
            // IsDangerous looks for this component on the entities that it hits, which are those
            // of the copied world.
            if (row.Has<SpecialObject>())
                staticWorld.Add(copy, row.Get<SpecialObject>());
            // Other colliders stay in the copied world, where overlap tests can find them, but
            // they neither widen the area to be baked nor enter the key.
            if (!collider.Material.IsSolid || !CollisionFilter.Fits(collider.Filter, Scenery))
                continue;
            var box = collider.BoundsAt(transform.Rigid, transform.Scale);
            area = area.Including(box.Min).Including(box.Max);
            // Hashes the previous key together with this box and rotation, so the result depends
            // on all colliders counted so far and on their order.
            key = Hash128.Of($"{key}{box.Min}{box.Max}{transform.Rotation}");
        }
        return (area, key);
    }

    /// <summary>Whether an object moves, or disappears when the round starts. A round platform that only rotates counts
    /// as ground.</summary>
    static bool IsMoving(in Row row)
    {
        // For a platform without a loop time the footprint decides alone, and the checks below are
        // skipped. Extents of 3 by 3 count as ground; 3 by 4 counts as moving, as 3 is less than
        // 3.2, and so does 1.5 by 1.5, which is below 2.
        if (
            row.Has<MovingPlatform>()
            && row.Get<MovingPlatform>() is { FullTimeLoop: 0 }
            && row.Get<PhysicsCollider>().Value!.Bounds.Extents is var size
        )
            return MathF.Min(size.X, size.Z) < 0.8f * MathF.Max(size.X, size.Z) || MathF.Min(size.X, size.Z) < 2;
        return row.Has<TrackedTransform>()
            || row.Has<PhysicsVelocity>()
            || row.Has<Parent>()
            || row.Has<KinematicCharacterBody>()
            || row.Has<PrepareGameBarrierData>()
            || row.Has<BarrierPillars>();
    }

    /// <summary>Finds the platforms that move from stop to stop and are large enough for riders, and their
    /// entities.</summary>
    (List<RidablePlatform>, List<Entity>) FindPlatforms(BotContent content)
    {
        var platforms = new List<RidablePlatform>();
        var rides = new List<Entity>();
        foreach (var row in World.Query<MovingPlatform, PhysicsCollider>())
        {
            var platform = row.Get<MovingPlatform>();
            var collider = row.Get<PhysicsCollider>().Value;
            if (
                collider == null
                || platform.WayPoints == null
                || platform.Mode == EPlatformMode.Rotation
                || MathF.Min(collider.Bounds.Extents.X, collider.Bounds.Extents.Z) < 1.8f
            )
                continue;
            // The collider stands alone at the origin, so the mesh is in the platform's own space.
            // ShaftOf can then place it at each stop, and LoadNavMeshSystem can move it with the
            // entity.
            using var alone = new World("Deck");
            alone.Add(alone.Create(LocalTransform.Identity), new PhysicsCollider(collider));
            var physics = new PhysicsWorld();
            physics.Refresh(alone);
            var ground = NewBuilder(content, _ => false).Build(physics, collider.Bounds);
            if (ground.PolygonCount == 0)
                continue;
            // Keeps the first waypoint of each index and drops negative ones: indices 0, 0, -1, 1
            // give two stops. Both lists grow together, after the last check that can skip a
            // platform, which keeps them parallel.
            platforms.Add(
                new RidablePlatform(
                    ground,
                    [
                        .. platform
                            .WayPoints.BlobArray.Where(stop => stop.IndexWithoutWait >= 0)
                            .DistinctBy(stop => stop.IndexWithoutWait)
                            .Select(stop => new RigidTransform(stop.Rotation, stop.Position)),
                    ]
                )
            );
            rides.Add(row.Entity);
        }
        return (platforms, rides);
    }

    static NavMeshBuilder NewBuilder(BotContent content, Predicate<Vector3> avoids)
    {
        var hero = content.Hero;
        // The radius is slightly below the hero's, for example 0.38 for 0.4, so the mesh reaches a
        // little closer to walls.
        return new NavMeshBuilder
        {
            Radius = hero.Radius * 0.95f,
            Height = hero.Height,
            Filter = Scenery,
            Avoids = avoids,
        };
    }

    /// <summary>
    /// Static, so that it can't touch the live world or the fields while it runs on the worker. The
    /// mesh is built first, because GraphCreator needs it to link the islands.
    /// </summary>
    static (NavMeshData, GraphSceneBehaviour) Bake(Site site, BotContent content)
    {
        var (staticWorld, area, platforms, lines, authoredLinks) = site;
        var physics = new PhysicsWorld();
        physics.Refresh(staticWorld);
        var hits = new List<DistanceHit>();
        var shafts = platforms.Select(ShaftOf).ToArray();
        var ground = NewBuilder(content, IsDangerous).Build(physics, area);
        return (
            ground,
            new GraphCreator(ground, physics, Scenery, content.Hero, content.Settings.Links).Create(
                authoredLinks,
                platforms,
                lines
            )
        );

        // Tells the builder which ground to leave out. It reuses the list `hits`, so calls must
        // not overlap.
        bool IsDangerous(Vector3 feet)
        {
            foreach (var (min, max) in shafts)
            {
                var isInside = feet.X > min.X && feet.X < max.X && feet.Z > min.Z && feet.Z < max.Z;
                // With deck heights from 0 to 5, feet from -1 to 4.7 are refused. Ground level
                // with the highest stop stays usable, so bots can step on and off there.
                var isBelowDeck = feet.Y > min.Y - 1 && feet.Y < max.Y - 0.3f;
                if (isInside && isBelowDeck)
                    return true;
            }
            hits.Clear();
            // The sphere reaches from 0.2 below the feet to 1.2 above them, and 0.7 to the sides.
            physics.OverlapSphere(feet + Vector3.UnitY * 0.5f, 0.7f, CollisionFilter.Default, hits);
            foreach (var hit in hits)
                if (staticWorld.Has<SpecialObject>(hit.Entity))
                    return true;
            return false;
        }
    }

    /// <summary>Returns the box through which a platform moves, where heroes can't stand.</summary>
    static (Vector3 min, Vector3 max) ShaftOf(RidablePlatform platform)
    {
        // Starts inside out, so a platform without stops gives a box that contains no point.
        var min = new Vector3(float.MaxValue);
        var max = new Vector3(float.MinValue);
        foreach (var stop in platform.Stops)
            for (var i = 0; i < platform.Ground.PolygonCount; i++)
                foreach (var corner in platform.Ground.Polygon(i))
                {
                    min = Vector3.Min(min, stop.Apply(corner));
                    max = Vector3.Max(max, stop.Apply(corner));
                }
        // The margin is horizontal only; IsDangerous applies its own vertical limits.
        return (min - new Vector3(0.3f, 0, 0.3f), max + new Vector3(0.3f, 0, 0.3f));
    }
}
