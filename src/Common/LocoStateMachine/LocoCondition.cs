using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.LocoStateMachine.Conditions;
using Pexa.Common.Structs;

namespace Pexa.Common.LocoStateMachine;

/// <summary>A baked condition. One with a time passes only after it was true all that while.</summary>
public sealed partial class LocoCondition(ushort uniqueId, ConditionType condition, ConditionValue value, float continuous = 0)
{
    readonly ushort _uniqueId = uniqueId;
    readonly float _continuous = continuous;
    readonly ConditionValue _value = value;
    readonly ConditionType _condition = condition;
}

/// <summary>A condition with a time that has been true since some tick. Kept on the machine's entity.</summary>
[Sync]
public struct ContinuesLocoConditionData : IBufferElement
{
    [Sync] public ushort ConditionId;
    [Sync] public NetworkTick EntryTimeInCondition;
}

public static class ContinuesLocoConditionDataExt
{
    /// <summary>The record of a condition; without one null, and the index is the buffer's length.</summary>
    public static ContinuesLocoConditionData? GetById(this DynamicBuffer<ContinuesLocoConditionData> holds, ushort id, out int index)
    {
        for (index = 0; index < holds.Length; index++)
            if (holds[index].ConditionId == id) return holds[index];
        return null;
    }
}
