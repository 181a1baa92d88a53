namespace Pexa.Common.LocoStateMachine;

/// <summary>One timer of an entity's machine. Without a start it is not running.</summary>
[Sync]
public struct TimerSlot : IBufferElement
{
    [Sync]
    public NetworkTick StartTime;

    /// <summary>In ticks.</summary>
    [Sync]
    public int Duration;

    public void Reset() => this = default;
}

/// <summary>One variable of an entity's machine.</summary>
[Sync]
public struct VarSlot : IBufferElement
{
    [Sync(Quantization = 1000)]
    public float Value;

    public void Reset(float defaultValue) => Value = defaultValue;
}

public static class TimerExtensions
{
    /// <summary>Gives the entity the machine's timers, at rest.</summary>
    public static void Initialize(this DynamicBuffer<TimerSlot> timers, LocoStateMachine machine)
    {
        timers.Clear();
        timers.Resize(machine.TimersData.Length);
    }
}

public static class VarExtensions
{
    /// <summary>Gives the entity the machine's variables at their first values.</summary>
    public static void Initialize(this DynamicBuffer<VarSlot> vars, LocoStateMachine machine)
    {
        vars.Resize(machine.VarsData.Length);
        for (var i = 0; i < vars.Length; i++)
            vars[i].Reset(machine.VarsData[i].DefaultValue);
    }
}

public static class LocoStateMachineSlotsExtensions
{
    /// <summary>Writes an element, if there is one of that index.</summary>
    public static void Set<T>(this DynamicBuffer<T> slots, int index, in T value)
    {
        if (index < slots.Length)
            slots[index] = value;
    }
}
