using Engine.Entities;
using Pexa.Common.LocoStateMachine.Serialization;

namespace Pexa.Common.LocoStateMachine;

/// <summary>A baked way from one state to another, or back into the same one.</summary>
public sealed partial class LocoTransition(LocoCondition[] conditions, LocoCondition[] continuousConditions)
{
    readonly LocoCondition[] _conditions = conditions;
    readonly LocoCondition[] _continuousConditions = continuousConditions;

    public FixedString128 Name { get; init; }
    public ushort To { get; init; }

    /// <summary>Run before the state is left.</summary>
    public ActionMode[] Actions { get; init; } = [];

    /// <summary>Unique in its machine.</summary>
    public int Id { get; init; }
}
