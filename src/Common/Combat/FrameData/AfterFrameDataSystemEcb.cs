namespace Pexa.Common.Combat.FrameData;

/// <summary>Makes the changes that attacks, contacts and items recorded in this tick. All of them were judged by the
/// state at the start of the tick.</summary>
[InGroup<PredictedFixedStepGroup>]
public sealed class AfterFrameDataSystemEcb : CommandBufferSystem;
