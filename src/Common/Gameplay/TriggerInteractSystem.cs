using Engine.Character;

namespace Pexa.Common.Gameplay;

/// <summary>Lets level objects act on the characters that touch them: hazards, items, and what remembers a crash. All
/// contacts of a tick are judged by the state before it, in one order on every machine.</summary>
[InGroup<PredictedFixedStepGroup>]
[Before<FrameDataSystem>]
[Before<AfterFrameDataSystemEcb>]
public sealed class TriggerInteractSystem : SystemBase
{
    readonly HashSet<Entity> _dispensersCash = new(12);
    readonly List<DistanceHit> _hits = new(16);
    Query _characters = null!;

    /// <summary>What the handlers of a contact work with.</summary>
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

        /// <summary>Room for what a query finds.</summary>
        public readonly List<DistanceHit> Hits = hits;

        /// <summary>Ticks for which a hit is remembered.</summary>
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
        _dispensersCash.Clear();
        var context = new TriggerContext(World, _hits);
        foreach (ref readonly var contact in context.Physics.TriggerEvents)
        {
            SpecialObjectInteractionHandler.Execute(contact, context);
            ProcessItemDispenserInteractHandler.Execute(contact, context, _dispensersCash);
            CollisionHitDataInteractionHandler.Execute(contact, context);
        }
        foreach (var row in _characters)
            CollisionHitDataInteractionHandler.Execute(row.Buffer<CharacterHit>(), context, row.Entity);
    }
}
