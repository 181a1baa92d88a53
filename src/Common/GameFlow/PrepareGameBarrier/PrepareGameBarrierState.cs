using Engine.Rendering;

namespace Pexa.Common.GameFlow.PrepareGameBarrier;

/// <summary>On the wall that keeps everyone at the start: when it dissolves and its pillars go.</summary>
[Sync]
public struct PrepareGameBarrierState : IComponent
{
    public enum State
    {
        NotInitialized,
        Dissolving,
        HidingPillars,
        Done,
    }

    public NetworkTick EndTick;
    public NetworkTick TickToStartDesolve;
    public NetworkTick TickToHidePillars;
    public State CurrentState;
}

/// <summary>How the barrier opens, in seconds.</summary>
public struct PrepareGameBarrierData : IComponent
{
    /// <summary>From the end of the countdown to the start of the dissolving; negative: before it.</summary>
    public float TurnOffTime;
    public ImpactEffectActionPreset TurnOffEffect;
    public float TimeToDissolve;
    public float TimeToHidePillars;
}

/// <summary>On a pillar of the barrier: the way it goes when the barrier opens.</summary>
public struct BarrierPillars : IComponent
{
    public Vector3 StartPosition;
    public Vector3 EndPosition;
}

/// <summary>On a wall of the barrier: how much of it has crumbled, from 0 to 1.</summary>
[MaterialProperty("_Dissolve_Value")]
public struct BarrierDissolveLerpValue : IComponent
{
    public float Value;
}
