/*
 * Puts the entities of a level back to their starting state while a LevelResetRequest exists. Each
 * system names a component type, and the base class calls Handle for the entities that have it.
 * The base walks over a copy of the found entities and skips those that are gone, so a Handle may
 * destroy its own entity or another one. Larger resets are done by LevelResetSystemsHelper, the
 * others in place. An entity with several of these components is handled by several systems, so
 * each should touch only its own part.
 */
namespace Pexa.Common.LevelManagement.LevelResetSystems;

public sealed class CharacterResetSystem : LevelResetBaseSystem<CharacterLink>
{
    protected override void Handle(Entity entity)
    {
        // Heroes in the scene between two rounds are also linked, but not by players.
        if (!World.Has<StageHeroTag>(World.Get<CharacterLink>(entity).CharacterEntity))
            LevelResetSystemsHelper.HandleCharacterReset(World, entity);
    }
}

public sealed class CharacterSpawnerResetSystem : LevelResetBaseSystem<CharacterSpawner>
{
    protected override void Handle(Entity entity) => World.Destroy(entity);
}

public sealed class RangedWeaponProjectilesResetSystem : LevelResetBaseSystem<RangedWeaponProjectile>
{
    protected override void Handle(Entity entity) => World.Destroy(entity);
}

/// <summary>
/// Race storage is optional: game rules without it are found too, and TryBuffer leaves nothing to
/// reset for them.
/// </summary>
public sealed class CheckpointResetSystem : LevelResetBaseSystem<GameRuleComponent>
{
    protected override void Handle(Entity entity)
    {
        foreach (ref var team in World.TryBuffer<RaceStorageComponent>(entity))
            team.Reset();
    }
}

/// <summary>Forgets when players passed their last gate, because the times of one round must not decide between equals
/// in the next.</summary>
public sealed class CheckpointTimeResetSystem : LevelResetBaseSystem<LastCheckpointTime>
{
    protected override void Handle(Entity entity) => World.Get<LastCheckpointTime>(entity) = default;
}

public sealed class ScoreStorageResetSystem : LevelResetBaseSystem<ScoreStorage>
{
    protected override void Handle(Entity entity)
    {
        // The loop variable is a ref, so Reset changes the stored element and not a copy.
        foreach (ref var team in World.Buffer<ScoreStorageComponent>(entity))
            team.Reset();
    }
}

/// <summary>
/// Entities are found by their state, not by ItemDispenser, so that the helper also gets those
/// without a dispenser, which it destroys.
/// </summary>
public sealed class ItemDispenserResetSystem : LevelResetBaseSystem<ItemDispenserState>
{
    protected override void Handle(Entity entity) =>
        LevelResetSystemsHelper.HandleItemDispenserReset(World, entity, Now);
}

public sealed class CollectablesResetSystem : LevelResetBaseSystem<CollectablesDispenserState>
{
    protected override void Handle(Entity entity) =>
        LevelResetSystemsHelper.HandleCollectablesReset(World, entity, Now);
}

public sealed class DispenserManagerResetSystem : LevelResetBaseSystem<ItemDispenserQueueManager>
{
    protected override void Handle(Entity entity) => LevelResetSystemsHelper.HandleDispenserManagerReset(World, entity);
}

public sealed class NonCharacterLocoSMResetSystem : LevelResetBaseSystem<LocoStateMachineComponent>
{
    protected override void Handle(Entity entity)
    {
        // A player's character is replaced as a whole by CharacterResetSystem.
        if (World.Has<CharacterTag>(entity))
            return;
        ref var machine = ref World.Get<LocoStateMachineComponent>(entity);
        // Only the reference to the state machine is carried over; the constructor sets everything
        // else anew. The variables below are initialized from that same reference.
        machine = new LocoStateMachineComponent(machine.StateMachine);
        if (World.TryBuffer<ContinuesLocoConditionData>(entity) is { Exists: true } running)
            running.Clear();
        if (World.TryBuffer<VarSlot>(entity) is { Exists: true } variables)
            variables.Initialize(machine.StateMachine);
        foreach (ref var timer in World.TryBuffer<TimerSlot>(entity))
            timer.Reset();
        if (World.Has<CollisionHitData.CollisionHitData>(entity))
            World.Get<CollisionHitData.CollisionHitData>(entity) = default;
        // Turns on as many slots as the buffer holds, and takes over only EnableState, so other
        // fields of the slot state keep their values.
        if (World.Has<SlotMember>(entity))
            World.Get<LocoViewSlotState>(entity).EnableState = LocoViewSlotState
                .AllOn(World.Buffer<ViewLocoSlot>(entity).Length)
                .EnableState;
    }
}

/// <summary>Clears who hit the level's traps and hazards, so that hits from before the start bring no credit after
/// it.</summary>
public sealed class HitMarkResetSystem : LevelResetBaseSystem<HitmarkSource>
{
    protected override void Handle(Entity entity)
    {
        if (World.Has<CharacterTag>(entity))
            return;
        World.Get<HitmarkSource>(entity) = default;
        if (World.Has<HitReactionComponent>(entity))
            World.Get<HitReactionComponent>(entity) = default;
    }
}

/// <summary>Lets platforms start again from their first waypoint.</summary>
public sealed class MovingPlatformResetSystem : LevelResetBaseSystem<MovingPlatform.MovingPlatform>
{
    /// <summary>
    /// The start is counted from the current tick. With a phase of 30 ticks, a reset at tick 1000
    /// gives a start at 970, as if the platform had already run for 30.
    /// </summary>
    protected override void Handle(Entity entity) =>
        LevelResetSystemsHelper.HandleMovingPlatformReset(World, entity, Now);
}
