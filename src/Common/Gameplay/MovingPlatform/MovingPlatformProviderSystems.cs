/*
 * Connects state machines with the platforms in their slots. The first system looks up each
 * provider's slot by hash and removes the tag once all are found; the second handles only machines
 * without the tag and copies the state of each platform into its provider. The tag thus guards the
 * slot index that the second system uses unchecked.
 */
using Platform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>Finds the platforms that a state machine controls among the machine's slots.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<PhysicsGroup>]
[Before<FrameDataSystem>]
public sealed class MovingPlatformProviderInitializeSystem : SystemBase
{
    Query _machines = null!;

    protected override void OnCreate() =>
        Require(
            _machines = Query().All<MovingPlatformSMProvider, MovingPlatformSMProviderTag, LocoStateMachineComponent>(),
            nameof(MovingPlatformSMProviderTag)
        );

    protected override void OnUpdate()
    {
        var commands = World.Commands<AfterFrameDataSystemEcb>();
        foreach (var row in _machines)
        {
            ref readonly var machine = ref row.Get<LocoStateMachineComponent>();
            var isBound = true;
            foreach (ref var provider in row.Buffer<MovingPlatformSMProvider>())
            {
                if (provider.IndexInSlotBuffer != -1)
                    continue;
                // Stays false even if the slot is found just below, so the tag goes only in a
                // later update that finds nothing left to look up. An index of -1 means not found
                // yet.
                isBound = false;
                if (machine.TryGetViewSlotIndex(provider.SlotHash, out var slot))
                    provider.IndexInSlotBuffer = slot;
            }
            if (isBound)
                commands.Remove<MovingPlatformSMProviderTag>(row.Entity);
        }
    }
}

/// <summary>Tells state machines the progress of their platforms in this tick.</summary>
[InGroup<BeforePhysicsGroup>]
[After<MovingPlatformForceMoveSystem>]
public sealed class MovingPlatformProviderSystem : SystemBase
{
    Query _machines = null!;

    /// <summary>
    /// Absent keeps out machines with unresolved providers, whose index of -1 would fail as an
    /// index into the slots.
    /// </summary>
    protected override void OnCreate() =>
        Require(
            _machines = Query().All<MovingPlatformSMProvider, ViewLocoSlot>().Absent<MovingPlatformSMProviderTag>(),
            nameof(MovingPlatformSMProvider)
        );

    protected override void OnUpdate()
    {
        foreach (var row in _machines)
        {
            var slots = row.Buffer<ViewLocoSlot>();
            foreach (ref var provider in row.Buffer<MovingPlatformSMProvider>())
            {
                // If the slot's entity has no platform, the provider keeps the values it had
                // before.
                if (!World.TryGet(slots[provider.IndexInSlotBuffer].Value, out Platform platform))
                    continue;
                provider.IsEmpty = platform.Timetable.IsEmpty;
                provider.ReachInThisFrame = platform.ReachePointInThisFrame;
                provider.IsWaiting = platform.IsWaiting;
                provider.IsStoped = platform.PausedByLocoStateMachine;
                provider.WaypointIndex = platform.WaypointIndex;
            }
        }
    }
}
