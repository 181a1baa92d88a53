using Engine.Character;

namespace Pexa.Common.Gameplay;

/// <summary>Handles characters who touch level objects: hazards, items, and objects that record impacts. All contacts
/// of a tick are judged by the state before it, and in the same order on server and clients.</summary>
[InGroup<PredictedFixedStepGroup>]
[Before<FrameDataSystem>]
[Before<AfterFrameDataSystemEcb>]
public sealed class TriggerInteractSystem : SystemBase
{
    readonly HashSet<Entity> _taken = new(12);
    readonly List<DistanceHit> _hits = new(16);
    Query _characters = null!;

    /// <summary>Data that the handlers of contacts share.</summary>
    public readonly ref struct TriggerContext(World world, List<DistanceHit> hits)
    {
        public readonly World World = world;
        public readonly CommandBuffer Commands = world.Commands<AfterFrameDataSystemEcb>();
        public readonly NetworkTick Tick = world.Singleton<WorldContext>().CurrentTick;
        public readonly PhysicsWorld Physics = world.Singleton<WorldContext>().PhysicsWorld;
        public readonly int SimulationTickRate = world.Singleton<TickRate>().SimulationTickRate;
        public readonly KillScoreSettings KillScoreSettings = world.Singleton<KillScoreSettings>();
        public readonly DefaultDeathInfo DefaultDeathInfo = world.Singleton<DefaultDeathInfo>();
        public readonly DynamicBuffer<ItemIdElement> ItemsIdByType = world.SingletonBuffer<ItemIdElement>();
        public readonly ItemSkinsDataTable SkinsTable = world.Singleton<ItemSkinsDataTable>();

        /// <summary>Reused list for the results of physics queries.</summary>
        public readonly List<DistanceHit> Hits = hits;

        /// <summary>Number of ticks for which a hit is remembered.</summary>
        public int HitmarkLifetime =>
            TimeExtensions.TicksByRate(KillScoreSettings.NonSuicideTimeout, SimulationTickRate);
    }

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<TickRate>();
        Require<KillScoreSettings>();
        Require<DefaultDeathInfo>();
        Require<ItemIdElement>();
        Require<ItemSkinsDataTable>();
        _characters = Query().All<CharacterHit>().Simulated();
    }

    protected override void OnUpdate()
    {
        _taken.Clear();
        var context = new TriggerContext(World, _hits);
        foreach (ref readonly var contact in context.Physics.TriggerEvents)
        {
            SpecialObjectInteractionHandler.Execute(contact, context);
            ProcessItemDispenserInteractHandler.Execute(contact, context, _taken);
            CollisionHitDataInteractionHandler.Execute(contact, context);
        }
        foreach (var row in _characters)
            CollisionHitDataInteractionHandler.Execute(row.Buffer<CharacterHit>(), context, row.Entity);
    }
}
