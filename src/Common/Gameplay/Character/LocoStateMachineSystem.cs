/*
 * MachinesSystem holds the loop that ticks state machines, and its subclasses choose the entities
 * through Machines(). Each update builds one context with the shared singletons and a command
 * buffer, points it at one row after another, ticks that machine and calls AfterTick.
 * LocoStateMachineSystem uses the loop as it is for entities without a CharacterTag.
 */
namespace Pexa.Common.Gameplay.Character;

/// <summary>Runs state machines by one tick, after everything has moved. Their changes to other entities are applied
/// when all machines have run.</summary>
public abstract class MachinesSystem : SystemBase
{
    Query _machines = null!;

    protected abstract QueryBuilder Machines();

    /// <summary>
    /// An override must call this base method, since it sets the query that OnUpdate walks.
    /// </summary>
    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<NetworkTime>();
        Require<PhysicsStep>();
        Require<PhysicsWorld>();
        Require<KillScoreSettings>();
        Require<SkinImpactEffectsStorage>();
        Require<HitStopPresetStorageSingleton>();
        Require<ShakePresetStorageSingleton>();
        Require<TrickSeriesTableSingletonStorage>();
        Require<CustomClashesTableSingletonStorage>();
        Require<ItemCommonDataTable>();
        Require<ConstantSingleton>();
        Require(_machines = Machines().Simulated(), "a machine");
    }

    protected override void OnUpdate()
    {
        var rules = Singletons.Of(World);
        var context = new StateMachineContext
        {
            WorldContext = ref World.Singleton<WorldContext>(),
            Singletons = ref rules,
            CommandBuffer = World.Commands<AfterLocoStateMachineCommandBufferSystem>(),
        };
        foreach (var row in _machines)
        {
            // The context is reused for all rows, so entity and slots must be set before Tick, or
            // a machine would act on those of the previous row.
            context.TargetEntity = row.Entity;
            context.Slots = row.Buffer<ViewLocoSlot>();
            LocoStateMachineExecutor.Tick(row, context);
            AfterTick(row, context);
        }
    }

    /// <summary>
    /// Called right after the row's own machine has ticked and before the next one does, with the
    /// context still pointing at this row.
    /// </summary>
    protected virtual void AfterTick(in Row row, in StateMachineContext context) { }
}

/// <summary>Runs the state machines of level objects.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<PhysicsGroup>]
[After<AfterFrameDataSystemEcb>]
[After<CharacterLocomotionSystem>]
[Before<AfterLocoStateMachineCommandBufferSystem>]
public sealed class LocoStateMachineSystem : MachinesSystem
{
    /// <summary>
    /// Excluding CharacterTag keeps this query apart from that of the characters' system, so no
    /// machine is ticked twice in a tick.
    /// </summary>
    protected override QueryBuilder Machines() =>
        Query().All<LocoStateMachineComponent, ContinuesLocoConditionData>().Absent<CharacterTag>();
}
