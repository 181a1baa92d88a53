namespace Pexa.Common.Gameplay.Character;

/// <summary>Applies the changes that state machines recorded in this tick, after all machines have run.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<AfterFrameDataSystemEcb>]
public sealed class AfterLocoStateMachineCommandBufferSystem : CommandBufferSystem;
