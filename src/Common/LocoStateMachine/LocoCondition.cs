using Pexa.Common.LocoStateMachine.Conditions;

namespace Pexa.Common.LocoStateMachine;

/// <summary>A baked condition. If it has a duration, it must have been true for that long.</summary>
public sealed class LocoCondition(ushort uniqueId, ConditionType condition, ConditionValue value, float continuous = 0)
{
    readonly ushort _uniqueId = uniqueId;
    readonly float _continuous = continuous;
    readonly ConditionValue _value = value;
    readonly ConditionType _condition = condition;

    public bool Check(in Row row, DynamicBuffer<ContinuesLocoConditionData> holds, in WorldContext world)
    {
        var holding = LocoStateMachineExecutor.CheckCondition(row, _condition, _value, world);
        if (_continuous <= 0)
            return holding;
        if (holds.GetById(_uniqueId, out var index) is not { } hold)
        {
            if (holding)
                holds.Add(
                    new ContinuesLocoConditionData { ConditionId = _uniqueId, EntryTimeInCondition = world.CurrentTick }
                );
            return false;
        }
        if (holding && world.DT * world.CurrentTick.TicksSince(hold.EntryTimeInCondition) < _continuous)
            return false;
        holds.RemoveAt(index);
        return holding;
    }
}

/// <summary>On the machine's entity: a condition with a duration, and the tick since which it has been true.</summary>
[Sync]
public struct ContinuesLocoConditionData : IBufferElement
{
    [Sync]
    public ushort ConditionId;

    [Sync]
    public NetworkTick EntryTimeInCondition;
}

public static class ContinuesLocoConditionDataExt
{
    /// <summary>Finds the record of a condition. If there is none, returns null, and the index is the buffer's
    /// length.</summary>
    public static ContinuesLocoConditionData? GetById(
        this DynamicBuffer<ContinuesLocoConditionData> holds,
        ushort id,
        out int index
    )
    {
        for (index = 0; index < holds.Length; index++)
            if (holds[index].ConditionId == id)
                return holds[index];
        return null;
    }
}
