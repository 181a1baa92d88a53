/*
 * Runs on a client after a rollback, ahead of the other systems in its group such as
 * RollbackSystem, so that they and the replayed ticks work with indices that fit the local data.
 * It checks the states of predicted state machines against their rules, and the waypoint of a
 * forced platform movement against the platform's timetable. It also lengthens slot buffers that
 * are shorter than the rules need.
 */
using Engine.Hosting;
using Platform = Pexa.Common.MovingPlatform.MovingPlatform;

namespace Pexa.Common.Replication;

/// <summary>Corrects the indices of states, slots and waypoints from a snapshot, because the rules use them without
/// checking. An index that doesn't exist is replaced by 0.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<AfterRollbackGroup>(First = true)]
public sealed class ReplicatedIndexSystem : SystemBase
{
    protected override void OnUpdate()
    {
        foreach (var row in World.Query<LocoStateMachineComponent, Predicted>())
        {
            ref var machine = ref row.Get<LocoStateMachineComponent>();
            if (machine.StateMachine is not { } rules)
                continue;

            // The casts lose nothing: ValidIndex returns either the ushort it was given or 0.
            machine.CurrentState = (ushort)ValidIndex(machine.CurrentState, rules.States.Length);
            machine.StateOnPreviousTick = (ushort)ValidIndex(machine.StateOnPreviousTick, rules.States.Length);
            machine.LastAppliedAnimationState = (ushort)ValidIndex(
                machine.LastAppliedAnimationState,
                rules.States.Length
            );
            Fill(row.Buffer<TimerSlot>(), rules.TimerSlotsKeyToIndexMap.Count);
            Fill(row.Buffer<VarSlot>(), rules.VarSlotsKeyToIndexMap.Count);
        }

        foreach (var row in Query<MovingPlatformForceMovement>())
        {
            ref var move = ref row.Get<MovingPlatformForceMovement>();
            // Without the target platform there is no length to check against, so the index stays
            // as it is.
            if (World.TryGet(move.TargetEntity, out Platform platform))
                move.IndexInBlobArray = ValidIndex(move.IndexInBlobArray, platform.Timetable.Length);
        }
    }

    static int ValidIndex(int index, int count)
    {
        // As uint, a negative index becomes huge, so one comparison covers both ends: -1 turns
        // into 4294967295 and fails.
        if ((uint)index < (uint)count)
            return index;
        Log.Once(LogLevel.Warning, "The server names a state or waypoint that there isn't.");
        return 0;
    }

    /// <summary>
    /// Only grows a buffer; one that is missing or already long enough is left alone.
    /// </summary>
    static void Fill<T>(DynamicBuffer<T> slots, int count)
    {
        if (slots.Exists && slots.Length < count)
            slots.Resize(count);
    }
}
