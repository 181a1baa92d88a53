namespace Pexa.Common.LocoStateMachine;

/// <summary>A timer of an entity's machine. It is only running if the start is valid.</summary>
[Sync]
public struct TimerSlot : IBufferElement
{
    [Sync]
    public NetworkTick StartTime;

    /// <summary>Duration in ticks.</summary>
    [Sync]
    public int Duration;

    public void Reset() => this = default;
}

/// <summary>A variable of an entity's machine.</summary>
[Sync]
public struct VarSlot : IBufferElement
{
    [Sync(Quantization = 1000)]
    public float Value;

    public void Reset(float defaultValue) => Value = defaultValue;
}

public static class TimerExtensions
{
    /// <summary>Creates the machine's timers, which are not running.</summary>
    public static void Initialize(this DynamicBuffer<TimerSlot> timers, LocoStateMachine machine)
    {
        timers.Clear();
        timers.Resize(machine.TimersData.Length);
    }
}

public static class VarExtensions
{
    /// <summary>Creates the machine's variables with their default values.</summary>
    public static void Initialize(this DynamicBuffer<VarSlot> vars, LocoStateMachine machine)
    {
        vars.Resize(machine.VarsData.Length);
        for (var i = 0; i < vars.Length; i++)
            vars[i].Reset(machine.VarsData[i].DefaultValue);
    }
}

public static class LocoStateMachineSlotsExtensions
{
    /// <summary>Sets an element, if the index exists.</summary>
    public static void Set<T>(this DynamicBuffer<T> slots, int index, in T value)
    {
        if (index < slots.Length)
            slots[index] = value;
    }
}
