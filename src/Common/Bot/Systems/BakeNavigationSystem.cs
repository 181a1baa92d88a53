using System.Numerics;
using Engine.Character;
using Engine.Content;
using Engine.Entities;
using Engine.Navigation;
using Engine.Physics;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.Bot;
using Pexa.Common.Bot.Pathfinding;
using Pexa.Common.GameFlow.PrepareGameBarrier;
using Pexa.Common.LevelManagement;
using Pexa.Common.LevelManagement.Systems;
using Pexa.Common.Triggers;

namespace Pexa.Server.Bot.Systems;

/// <summary>Looks a new map over for the bots, so that nobody has to draw their ways: where one can walk, and how one gets from
/// island to island. A map that was seen before is known.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<LateSimulationGroup>]
[After<LevelLoadSystem>]
public sealed class BakeNavigationSystem : SystemBase
{
    /// <summary>What stands, whoever asks: not the heroes, not what they hit with.</summary>
    static readonly CollisionFilter Scenery = new(EngineConstants.Physics.CharacterController, EngineConstants.Physics.Default | EngineConstants.Physics.Floor);

    Entity baked;

    protected override void OnCreate()
    {
        Require<BotsEnabled>();
        Require<BehaviorTreeManager>();
        Require<LevelMapLoaded>();
    }

    protected override void OnUpdate()
    {
        var scene = World.Singleton<LoadLevelSystemData>().SceneEntity;
        if (scene == baked || !World.Exists(scene)) return;
        baked = scene;
        LookOver(scene);
    }

    void LookOver(Entity scene)
    {
        using var still = new World("Survey");
        var (area, key) = Survey(still);
        var ways = World.Singleton<BehaviorTreeManager>().Content.WaysOf(key, () => Bake(still, area));
        var navigation = World.Create(new SceneTag(scene));
        World.Add(navigation, LocalTransform.Identity);
        World.Add(navigation, new WeakReferenceNavMeshData { WeakNavMeshRef = new Asset<NavMeshData>("ground", ways.ground) });
        World.Add(navigation, new WeakReferenceBotNavigationComponent { WeakGraphRef = new Asset<GraphSceneBehaviour>("links", ways.graph) });
    }

    /// <summary>Copies what stands still into a world of its own. Returns the box around it, and a number that tells this map
    /// from others.</summary>
    (Aabb, Hash128) Survey(World still)
    {
        var (area, key) = (Aabb.Empty, default(Hash128));
        foreach (var row in World.Query<PhysicsCollider, LocalTransform>())
        {
            if (row.Get<PhysicsCollider>().Value is not { } collider || Moves(row)) continue;
            var place = World.WorldTransform(row.Entity);
            var copy = still.Create(place);
            still.Add(copy, new PhysicsCollider(collider));
            if (row.Has<SpecialObject>()) still.Add(copy, row.Get<SpecialObject>());
            if (!collider.Material.IsSolid || !CollisionFilter.Fits(collider.Filter, Scenery)) continue;
            var box = collider.BoundsAt(place.Rigid, place.Scale);
            area = area.Including(box.Min).Including(box.Max);
            key = Hash128.Of($"{key}{box.Min}{box.Max}{place.Rotation}");
        }
        return (area, key);
    }

    /// <summary>What rides, flies, walks, or is gone once play begins.</summary>
    static bool Moves(in Row row) => row.Has<TrackedTransform>() || row.Has<PhysicsVelocity>() || row.Has<Parent>() || row.Has<KinematicCharacterBody>() ||
                                     row.Has<PrepareGameBarrierData>() || row.Has<BarrierPillars>();

    (NavMeshData, GraphSceneBehaviour) Bake(World still, in Aabb area)
    {
        var physics = new PhysicsWorld();
        physics.Refresh(still);
        var content = World.Singleton<BehaviorTreeManager>().Content;
        var near = new List<DistanceHit>();
        var ground = new NavMeshBuilder { Radius = content.Hero.Radius * 0.95f, Height = content.Hero.Height, Filter = Scenery, Avoids = IsDangerous }.Build(physics, area);
        return (ground, new GraphCreator(ground, physics, Scenery, content.Hero, content.Settings.Links).Create([]));

        bool IsDangerous(Vector3 feet)
        {
            near.Clear();
            physics.OverlapSphere(feet + Vector3.UnitY * 0.5f, 0.7f, CollisionFilter.Default, near);
            foreach (var hit in near)
                if (still.Has<SpecialObject>(hit.Entity)) return true;
            return false;
        }
    }
}
