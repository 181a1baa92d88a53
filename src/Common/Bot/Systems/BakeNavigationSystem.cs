using Engine.Character;
using Engine.Navigation;
using Engine.Scenes;
using MovingPlatform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Server.Bot.Systems;

/// <summary>Looks a new map over for the bots, so that nobody has to draw their ways: where one can walk, and how one gets from
/// island to island. A map that was seen before is known.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<LateSimulationGroup>]
[After<LevelLoadSystem>]
public sealed class BakeNavigationSystem : SystemBase
{
    /// <summary>What stands, whoever asks: not the heroes, not what they hit with.</summary>
    static readonly CollisionFilter Scenery = new(
        EngineConstants.Physics.CharacterController,
        EngineConstants.Physics.Default | EngineConstants.Physics.Floor
    );

    /// <summary>What the bake needs of the world, copied out so that it can run on a worker thread.</summary>
    sealed record Site(
        World Still,
        Aabb Area,
        List<RidablePlatform> Platforms,
        List<RidableLine> Lines,
        List<GraphCreatorNavLink> Shown
    );

    Entity _baked;
    Task<(NavMeshData ground, GraphSceneBehaviour graph)>? _baking;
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
            _baking = StartBake();
        }
        if (_baking is not { IsCompleted: true } done)
            return;
        _baking = null;
        Publish(scene, done.GetAwaiter().GetResult());
    }

    Task<(NavMeshData, GraphSceneBehaviour)> StartBake()
    {
        var content = World.Singleton<BehaviorTreeManager>().Content;
        var still = new World("Survey");
        var (area, key) = Survey(still);
        (_platforms, _rides) = FindPlatforms(content);
        var site = new Site(still, area, _platforms, [], []);
        foreach (var row in World.Query<SplineBlobAssetComponent>())
        {
            ref readonly var ride = ref row.Get<SplineBlobAssetComponent>();
            var isRail = ride.Type == content.Settings.Rail;
            if (isRail || ride.Type == content.Settings.Rope)
                site.Lines.Add(new RidableLine(NativeSplineBlob.CreateNativeSpline(ride.Spline), isRail));
        }
        foreach (var row in World.Query<AuthoredBotWay>())
            site.Shown.Add(row.Get<AuthoredBotWay>().Link);
        return BackgroundLoading.Run<(NavMeshData, GraphSceneBehaviour)>(
            World,
            () =>
            {
                using (still)
                    return content.WaysOf(key, () => Bake(site, content));
            }
        );
    }

    void Publish(Entity scene, (NavMeshData ground, GraphSceneBehaviour graph) ways)
    {
        var navigation = World.Create(new SceneTag(scene));
        World.Add(navigation, LocalTransform.Identity);
        World.Add(
            navigation,
            new WeakReferenceNavMeshData { WeakNavMeshRef = new Asset<NavMeshData>("ground", ways.ground) }
        );
        World.Add(
            navigation,
            new WeakReferenceBotNavigationComponent
            {
                WeakGraphRef = new Asset<GraphSceneBehaviour>("links", ways.graph),
            }
        );

        // What moves takes its ground along.
        for (var i = 0; i < _rides.Count; i++)
        {
            World.Add(
                _rides[i],
                new NavMeshComponent { NavMeshWeakReference = new Asset<NavMeshData>("deck", _platforms[i].Ground) }
            );
            World.Add<NavigationCleanupPreventionTag>(_rides[i]);
            World.Add(_rides[i], new NavMeshDataInstanceComponent { LastPosition = new Vector3(float.NaN) });
        }
    }

    /// <summary>Copies what stands still into a world of its own. Returns the box around it, and a number that tells this map
    /// from others.</summary>
    (Aabb, Hash128) Survey(World still)
    {
        var (area, key) = (Aabb.Empty, default(Hash128));
        foreach (var row in World.Query<PhysicsCollider, LocalTransform>())
        {
            if (row.Get<PhysicsCollider>().Value is not { } collider || Moves(row) || row.Has<IgnoredByBots>())
                continue;
            var place = World.WorldTransform(row.Entity);
            var copy = still.Create(place);
            still.Add(copy, new PhysicsCollider(collider));
            if (row.Has<SpecialObject>())
                still.Add(copy, row.Get<SpecialObject>());
            if (!collider.Material.IsSolid || !CollisionFilter.Fits(collider.Filter, Scenery))
                continue;
            var box = collider.BoundsAt(place.Rigid, place.Scale);
            area = area.Including(box.Min).Including(box.Max);
            key = Hash128.Of($"{key}{box.Min}{box.Max}{place.Rotation}");
        }
        return (area, key);
    }

    /// <summary>What rides, flies, walks, or is gone once play begins. A disc that only turns is as good as ground.</summary>
    static bool Moves(in Row row)
    {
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

    /// <summary>Platforms that go from stop to stop and have room for riders, and their entities.</summary>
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
            using var alone = new World("Deck");
            alone.Add(alone.Create(LocalTransform.Identity), new PhysicsCollider(collider));
            var physics = new PhysicsWorld();
            physics.Refresh(alone);
            var ground = Feeler(content, _ => false).Build(physics, collider.Bounds);
            if (ground.PolygonCount == 0)
                continue;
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

    static NavMeshBuilder Feeler(BotContent content, Predicate<Vector3> avoids)
    {
        var hero = content.Hero;
        return new NavMeshBuilder
        {
            Radius = hero.Radius * 0.95f,
            Height = hero.Height,
            Filter = Scenery,
            Avoids = avoids,
        };
    }

    static (NavMeshData, GraphSceneBehaviour) Bake(Site site, BotContent content)
    {
        var (still, area, platforms, lines, shown) = site;
        var physics = new PhysicsWorld();
        physics.Refresh(still);
        var near = new List<DistanceHit>();
        var shafts = platforms.Select(ShaftOf).ToArray();
        var ground = Feeler(content, IsDangerous).Build(physics, area);
        return (
            ground,
            new GraphCreator(ground, physics, Scenery, content.Hero, content.Settings.Links).Create(
                shown,
                platforms,
                lines
            )
        );

        bool IsDangerous(Vector3 feet)
        {
            foreach (var (min, max) in shafts)
                if (
                    feet.X > min.X
                    && feet.X < max.X
                    && feet.Z > min.Z
                    && feet.Z < max.Z
                    && feet.Y > min.Y - 1
                    && feet.Y < max.Y - 0.3f
                )
                    return true;
            near.Clear();
            physics.OverlapSphere(feet + Vector3.UnitY * 0.5f, 0.7f, CollisionFilter.Default, near);
            foreach (var hit in near)
                if (still.Has<SpecialObject>(hit.Entity))
                    return true;
            return false;
        }
    }

    /// <summary>The room that a platform's deck takes on its way up and down: there it is the ground.</summary>
    static (Vector3 min, Vector3 max) ShaftOf(RidablePlatform platform)
    {
        var min = new Vector3(float.MaxValue);
        var max = new Vector3(float.MinValue);
        foreach (var stop in platform.Stops)
            for (var i = 0; i < platform.Ground.PolygonCount; i++)
                foreach (var corner in platform.Ground.Polygon(i))
                {
                    min = Vector3.Min(min, stop.Apply(corner));
                    max = Vector3.Max(max, stop.Apply(corner));
                }
        return (min - new Vector3(0.3f, 0, 0.3f), max + new Vector3(0.3f, 0, 0.3f));
    }
}
