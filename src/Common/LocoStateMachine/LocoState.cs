using Engine.Animation;

namespace Pexa.Common.LocoStateMachine;

/// <summary>A baked state. Its index in the machine is its identity.</summary>
public sealed class LocoState
{
    public FixedString128 Name { get; init; }

    /// <summary>The features that are on while the machine is in this state.</summary>
    public LocoFeatureMask ProcessorMask { get; set; }

    // Set on the animators of the character and of what it holds, when the state is entered.
    public AnimationParameter[] AnimationParameters { get; init; } = [];
    public AnimationParameter[] PickupsAnimationParameters { get; init; } = [];

    /// <summary>Run each time the state is entered.</summary>
    public ActionMode[] Actions { get; init; } = [];

    /// <summary>In the order in which they are tried; the first that passes is taken.</summary>
    public LocoTransition[] Transitions { get; init; } = [];

    /// <summary>Index of the first transition that passes, or -1.</summary>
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
