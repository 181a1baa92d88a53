using System.Numerics;
using Engine.Character;
using Engine.Content;
using Engine.Entities;
using Engine.Maths;
using Engine.Navigation;
using Engine.Physics;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.Bot;
using Pexa.Common.Bot.Pathfinding;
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
        var physics = new PhysicsWorld();
        physics.Refresh(World);
        var (area, key) = Survey(physics);
        var ways = World.Singleton<BehaviorTreeManager>().Content.WaysOf(key, () => Bake(physics, area));
        var navigation = World.Create(new SceneTag(scene));
        World.Add(navigation, LocalTransform.Identity);
        World.Add(navigation, new WeakReferenceNavMeshData { WeakNavMeshRef = new Asset<NavMeshData>("ground", ways.ground) });
        World.Add(navigation, new WeakReferenceBotNavigationComponent { WeakGraphRef = new Asset<GraphSceneBehaviour>("links", ways.graph) });
    }

    /// <summary>The box around all that stands, and a number that tells this map from others.</summary>
    (Aabb, Hash128) Survey(PhysicsWorld physics)
    {
        var (area, key) = (Aabb.Empty, default(Hash128));
        foreach (ref readonly var body in physics.Bodies)
        {
            if (Moves(body.Entity) || !CollisionFilter.Fits(body.Collider.Filter, Scenery) || !body.Collider.Material.IsSolid) continue;
            var box = body.Collider.BoundsAt(body.WorldFromBody, body.Scale);
            area = area.Including(box.Min).Including(box.Max);
            key = Hash128.Of($"{key}{box.Min}{box.Max}{body.WorldFromBody.rot}");
        }
        return (area, key);
    }

    (NavMeshData, GraphSceneBehaviour) Bake(PhysicsWorld physics, in Aabb area)
    {
        var content = World.Singleton<BehaviorTreeManager>().Content;
        var near = new List<DistanceHit>();
        var ground = new NavMeshBuilder
        {
            Radius = content.Hero.Radius * 0.95f, Height = content.Hero.Height, Filter = Scenery, Ignores = Moves, Avoids = IsDangerous,
        }.Build(physics, area);
        return (ground, new GraphCreator(ground, physics, Scenery, Moves, content.Hero, content.Settings.Links).Create([]));

        bool IsDangerous(Vector3 feet)
        {
            near.Clear();
            physics.OverlapSphere(feet + Vector3.UnitY * 0.5f, 0.7f, CollisionFilter.Default, near);
            foreach (var hit in near)
                if (World.Has<SpecialObject>(hit.Entity) && !Moves(hit.Entity)) return true;
            return false;
        }
    }

    bool Moves(Entity entity) => World.Has<TrackedTransform>(entity) || World.Has<PhysicsVelocity>(entity) || World.Has<Parent>(entity);
}
