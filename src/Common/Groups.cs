namespace Pexa.Common;

/// <summary>Each frame, before all else.</summary>
[InGroup<InitializationGroup>(First = true)]
public sealed class StartInitializationSystemGroup : SystemGroup;

/// <summary>Each frame, before the ticks.</summary>
[InGroup<SimulationGroup>(First = true)]
public sealed class PostFixedStepSimulationGroup : SystemGroup;

/// <summary>Plays back, before the ticks of the next frame, what was left for it.</summary>
[InGroup<SimulationGroup>(First = true)]
[Before<PostFixedStepSimulationGroup>]
public sealed class BeginSimulationCommandBufferSystem : CommandBufferSystem;

/// <summary>Near the end of each tick: requests of the tick get their identities and are cleared.</summary>
[InGroup<PredictedGroup>(Last = true)]
[Before<EndPredictedSimulationSystemGroup>]
public sealed class PredictedRequestSystemGroup : SystemGroup;

/// <summary>The very end of each tick.</summary>
[InGroup<PredictedGroup>(Last = true)]
public sealed class EndPredictedSimulationSystemGroup : SystemGroup;

/// <summary>The end of the fixed step of each tick.</summary>
[InGroup<PredictedFixedStepGroup>(Last = true)]
public sealed class EndPredictedFixedStepSimulationSystemGroup : SystemGroup;

[InGroup<EndPredictedFixedStepSimulationSystemGroup>(Last = true)]
public sealed class EndPredictedFixedStepSimulationCommandBufferSystem : CommandBufferSystem;

[InGroup<PredictedRequestSystemGroup>(Last = true)]
public sealed class EndPredictedRequestCommandBufferSystem : CommandBufferSystem;

[InGroup<EndPredictedSimulationSystemGroup>(Last = true)]
public sealed class EndPredictedSimulationCommandBufferSystem : CommandBufferSystem;

/// <summary>Plays back what was recorded during the frame, after all ticks of it.</summary>
[InGroup<SimulationGroup>(Last = true)]
[After<LateSimulationGroup>]
public sealed class EndSimulationCommandBufferSystem : CommandBufferSystem;
