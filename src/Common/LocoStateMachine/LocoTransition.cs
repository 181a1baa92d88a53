namespace Pexa.Common.LocoStateMachine;

/// <summary>A baked transition from one state to another, or back to the same.</summary>
public sealed class LocoTransition(LocoCondition[] conditions, LocoCondition[] continuousConditions)
{
    readonly LocoCondition[] _conditions = conditions;
    readonly LocoCondition[] _continuousConditions = continuousConditions;

    public FixedString128 Name { get; init; }
    public ushort To { get; init; }

    /// <summary>Actions that run before the state is left.</summary>
    public ActionMode[] Actions { get; init; } = [];

    /// <summary>Id that is unique within the machine.</summary>
    public int Id { get; init; }

    /// <summary>Whether all conditions are true. Conditions with a duration are always checked, so that their time goes
    /// on while others are false.</summary>
    public bool CheckConditions(in Row row, DynamicBuffer<ContinuesLocoConditionData> holds, in WorldContext world)
    {
        var passes = true;
        foreach (var condition in _conditions)
        {
            passes = condition.Check(row, holds, world);
            if (!passes)
                break;
        }
        foreach (var condition in _continuousConditions)
            passes &= condition.Check(row, holds, world);
        return passes;
    }
}
