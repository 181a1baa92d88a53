using Engine.Animation;

namespace Pexa.Common.LocoStateMachine;

/// <summary>A baked state. It is identified by its index in the machine.</summary>
public sealed class LocoState
{
    public FixedString128 Name { get; init; }

    /// <summary>The features that are enabled in this state.</summary>
    public LocoFeatureMask ProcessorMask { get; set; }

    // Parameters that are set when the state is entered: for the character's animator, and for that of the held item.
    public AnimationParameter[] AnimationParameters { get; init; } = [];
    public AnimationParameter[] PickupsAnimationParameters { get; init; } = [];

    /// <summary>Actions that run each time the state is entered.</summary>
    public ActionMode[] Actions { get; init; } = [];

    /// <summary>Transitions in the order in which they are checked. The first whose conditions are true is
    /// taken.</summary>
    public LocoTransition[] Transitions { get; init; } = [];

    /// <summary>Returns the index of the first transition whose conditions are true, or -1.</summary>
    public int CheckTransition(in Row row, DynamicBuffer<ContinuesLocoConditionData> holds, in WorldContext world)
    {
        for (var i = 0; i < Transitions.Length; i++)
            if (Transitions[i].CheckConditions(row, holds, world))
                return i;
        return -1;
    }
}

public readonly record struct AnimationParameter(
    ParameterKey Name,
    ParameterType Type,
    ParameterValue Value,
    bool HasLifeTime = false,
    uint LifeTimeDuration = 0
);
