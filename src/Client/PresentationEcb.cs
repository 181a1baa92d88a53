namespace Pexa.Client;

/// <summary>Plays back what presentation systems record: in the same frame for those that come before it, else in the next.</summary>
[RunsIn(WorldKind.Client)]
[InGroup<PresentationGroup>]
public sealed class PresentationEcb : CommandBufferSystem;

[RunsIn(WorldKind.Client)]
[InGroup<PresentationGroup>(Last = true)]
[After<Infrastructure.SystemStateObserverSystem>]
public sealed class EndClientPresentationSystemGroup : SystemGroup;

/// <summary>Plays back at the end of the frame's presentation.</summary>
[RunsIn(WorldKind.Client)]
[InGroup<EndClientPresentationSystemGroup>(Last = true)]
public sealed class EndClientPresentationCommandBufferSystem : CommandBufferSystem;
