namespace Pexa.Common;

/// <summary>Runs first in each frame.</summary>
[InGroup<InitializationGroup>(First = true)]
public sealed class StartInitializationSystemGroup : SystemGroup;

/// <summary>Runs in each frame, before the ticks.</summary>
[InGroup<SimulationGroup>(First = true)]
public sealed class PostFixedStepSimulationGroup : SystemGroup;

/// <summary>Applies, before the ticks of a frame, the changes that were recorded for it in the frame before.</summary>
[InGroup<SimulationGroup>(First = true)]
[Before<PostFixedStepSimulationGroup>]
public sealed class BeginSimulationCommandBufferSystem : CommandBufferSystem;

/// <summary>Runs near the end of each tick: the requests of the tick get their identities and are cleared.</summary>
[InGroup<PredictedGroup>(Last = true)]
[Before<EndPredictedSimulationSystemGroup>]
public sealed class PredictedRequestSystemGroup : SystemGroup;

/// <summary>Runs at the very end of each tick.</summary>
[InGroup<PredictedGroup>(Last = true)]
public sealed class EndPredictedSimulationSystemGroup : SystemGroup;

/// <summary>Runs at the end of the fixed step of each tick.</summary>
[InGroup<PredictedFixedStepGroup>(Last = true)]
public sealed class EndPredictedFixedStepSimulationSystemGroup : SystemGroup;

[InGroup<EndPredictedFixedStepSimulationSystemGroup>(Last = true)]
public sealed class EndPredictedFixedStepSimulationCommandBufferSystem : CommandBufferSystem;

[InGroup<PredictedRequestSystemGroup>(Last = true)]
public sealed class EndPredictedRequestCommandBufferSystem : CommandBufferSystem;

[InGroup<EndPredictedSimulationSystemGroup>(Last = true)]
public sealed class EndPredictedSimulationCommandBufferSystem : CommandBufferSystem;

/// <summary>Applies the changes that were recorded during the frame, after all of its ticks.</summary>
[InGroup<SimulationGroup>(Last = true)]
[After<LateSimulationGroup>]
public sealed class EndSimulationCommandBufferSystem : CommandBufferSystem;
