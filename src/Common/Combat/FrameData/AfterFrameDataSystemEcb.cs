namespace Pexa.Common.Combat.FrameData;

/// <summary>Applies the changes that attacks, contacts and items recorded in this tick. So all of them are judged by
/// the state at the start of the tick.</summary>
[InGroup<PredictedFixedStepGroup>]
public sealed class AfterFrameDataSystemEcb : CommandBufferSystem;
