using Engine.Rendering;

namespace Pexa.Common.GameFlow.PrepareGameBarrier;

/// <summary>On the barrier that keeps players at the start: when it dissolves, and when its pillars move
/// away.</summary>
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

/// <summary>Durations of the barrier's opening, in seconds.</summary>
public struct PrepareGameBarrierData : IComponent
{
    /// <summary>Time from the end of the countdown to the start of dissolving; negative if it starts before the
    /// end.</summary>
    public float TurnOffTime;
    public ImpactEffectActionPreset TurnOffEffect;
    public float TimeToDissolve;
    public float TimeToHidePillars;
}

/// <summary>On a pillar of the barrier: the positions between which it moves when the barrier opens.</summary>
public struct BarrierPillars : IComponent
{
    public Vector3 StartPosition;
    public Vector3 EndPosition;
}

/// <summary>On a wall of the barrier: how much of it has dissolved, from 0 to 1.</summary>
[MaterialProperty("_Dissolve_Value")]
public struct BarrierDissolveLerpValue : IComponent
{
    public float Value;
}
