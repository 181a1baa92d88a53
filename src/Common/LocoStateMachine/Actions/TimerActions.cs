/*
 * Timer actions that find a slot by the timer's hash and replace it whole in the machine's buffer.
 * Start stores the current tick and a length, and reset stores an empty slot. An unknown timer
 * causes neither a write nor a log line.
 */
namespace Pexa.Common.LocoStateMachine.Actions;

/// <summary>Starts or restarts a timer.</summary>
public struct TimerStartActionHandler
    : IActionHandlerWithPreset<
        TimerStartActionHandler,
        DynamicBuffer<TimerSlot>,
        LocoStateMachineComponent,
        TimerWithValue
    >
{
    public static void Execute(
        ref DynamicBuffer<TimerSlot> timers,
        ref LocoStateMachineComponent machine,
        in TimerWithValue preset,
        in StateMachineContext context
    )
    {
        if (!machine.TryGetTimerSlotIndex(preset.Timer.Hash, out var index))
            return;
        ref readonly var world = ref context.WorldContext;
        // Converted with the world's step, so that the length is in ticks, like StartTime.
        var duration = TimeExtensions.TicksByStep(preset.Value, world.DT);
        timers.Set(index, new TimerSlot { StartTime = world.CurrentTick, Duration = duration });
        if (preset.Timer.IsLogging)
            context.Tell($"Timer {preset.Timer.Name} changed by {nameof(TimerStartActionHandler)}");
    }
}

public struct TimerResetActionHandler
    : IActionHandlerWithPreset<TimerResetActionHandler, DynamicBuffer<TimerSlot>, LocoStateMachineComponent, Ref>
{
    public static void Execute(
        ref DynamicBuffer<TimerSlot> timers,
        ref LocoStateMachineComponent machine,
        in Ref preset,
        in StateMachineContext context
    )
    {
        if (!machine.TryGetTimerSlotIndex(preset.Hash, out var index))
            return;
        // Drops the start tick and the length together, so nothing of an earlier start remains.
        timers.Set(index, new TimerSlot());
        if (preset.IsLogging)
            context.Tell($"Timer {preset.Name} changed by {nameof(TimerResetActionHandler)}");
    }
}
