namespace Pexa.Common.LocoStateMachine;

/// <summary>A baked way from one state to another, or back into the same one.</summary>
public sealed class LocoTransition(LocoCondition[] conditions, LocoCondition[] continuousConditions)
{
    readonly LocoCondition[] _conditions = conditions;
    readonly LocoCondition[] _continuousConditions = continuousConditions;

    public FixedString128 Name { get; init; }
    public ushort To { get; init; }

    /// <summary>Run before the state is left.</summary>
    public ActionMode[] Actions { get; init; } = [];

    /// <summary>Unique in its machine.</summary>
    public int Id { get; init; }

    /// <summary>True when every condition passes. Those with a time are all asked each time, so that their time runs on
    /// while others fail.</summary>
    public bool CheckConditions(in Row row, DynamicBuffer<ContinuesLocoConditionData> holds, in WorldContext world)
    {
        var passes = true;
        foreach (var condition in _conditions)
            if (!(passes = condition.Check(row, holds, world)))
                break;
        foreach (var condition in _continuousConditions)
            passes &= condition.Check(row, holds, world);
        return passes;
    }
}
