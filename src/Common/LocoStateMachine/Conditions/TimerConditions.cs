namespace Pexa.Common.LocoStateMachine.Conditions;

// While a timer isn't running, both of its conditions are false, whatever the comparison.

/// <summary>Whether a timer has ended. With "not equal", "less" or "less or equal", whether it is still
/// running.</summary>
public struct TimerFinished : ICondition<TimerFinished, LocoStateMachineComponent, DynamicBuffer<TimerSlot>>
{
    public static bool Check(
        in LocoStateMachineComponent machine,
        in DynamicBuffer<TimerSlot> timers,
        in ConditionValue value,
        in WorldContext world
    )
    {
        if (
            !value.TryGetValue(machine.StateMachine.StaticMemory, out Ref timer)
            || !timers.TryGetRunning(machine, timer, out var running)
        )
            return false;
        var finished = world.CurrentTick.TicksSince(running.StartTime) >= running.Duration;
        return value.Type switch
        {
            CompareType.Equal or CompareType.Greater or CompareType.GreaterOrEqual => finished,
            CompareType.NotEqual or CompareType.Less or CompareType.LessOrEqual => !finished,
            _ => throw new ArgumentOutOfRangeException(nameof(value)),
        };
    }
}

/// <summary>Whether the timer is running, and has been for at least some seconds.</summary>
public struct TimerElapsed : ICondition<TimerElapsed, LocoStateMachineComponent, DynamicBuffer<TimerSlot>>
{
    public static bool Check(
        in LocoStateMachineComponent machine,
        in DynamicBuffer<TimerSlot> timers,
        in ConditionValue value,
        in WorldContext world
    )
    {
        if (
            !value.TryGetValue(machine.StateMachine.StaticMemory, out TimerWithValue asked)
            || !timers.TryGetRunning(machine, asked.Timer, out var running)
        )
            return false;
        var elapsed = world.CurrentTick.TicksSince(running.StartTime);
        return elapsed <= running.Duration && world.DT * elapsed >= asked.Value;
    }
}

/// <summary>Compares a variable with a number or another variable. A variable that the machine doesn't have counts as
/// 0.</summary>
public struct VarCompare : ICondition<VarCompare, LocoStateMachineComponent, DynamicBuffer<VarSlot>>
{
    public static bool Check(
        in LocoStateMachineComponent machine,
        in DynamicBuffer<VarSlot> vars,
        in ConditionValue value,
        in WorldContext world
    )
    {
        if (!value.TryGetValue(machine.StateMachine.StaticMemory, out VarWithValue asked))
            return false;
        var known = machine.TryGetVarSlotIndex(asked.Var.Hash, out var index) && index < vars.Length;
        var current = known ? vars[index].Value : 0;
        return new ConditionValue(asked.GetValue(vars, machine), value.Type).Compare(current);
    }
}

static class RunningTimers
{
    public static bool TryGetRunning(
        this in DynamicBuffer<TimerSlot> timers,
        in LocoStateMachineComponent machine,
        in Ref timer,
        out TimerSlot slot
    )
    {
        var known = machine.TryGetTimerSlotIndex(timer.Hash, out var index) && index < timers.Length;
        slot = known ? timers[index] : default;
        return slot.StartTime.IsValid;
    }
}
