namespace Pexa.Common.Gameplay.Character;

/// <summary>Makes the changes that state machines recorded in this tick, after all of them have run.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<AfterFrameDataSystemEcb>]
public sealed class AfterLocoStateMachineCommandBufferSystem : CommandBufferSystem;
