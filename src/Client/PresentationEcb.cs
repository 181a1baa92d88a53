namespace Pexa.Client;

/// <summary>Plays back commands of presentation systems: in the same frame for systems that run before it, otherwise in
/// the next frame.</summary>
[RunsIn(WorldKind.Client)]
[InGroup<PresentationGroup>]
public sealed class PresentationEcb : CommandBufferSystem;

[RunsIn(WorldKind.Client)]
[InGroup<PresentationGroup>(Last = true)]
[After<Infrastructure.SystemStateObserverSystem>]
public sealed class EndClientPresentationSystemGroup : SystemGroup;

/// <summary>Plays back commands at the end of the frame's presentation.</summary>
[RunsIn(WorldKind.Client)]
[InGroup<EndClientPresentationSystemGroup>(Last = true)]
public sealed class EndClientPresentationCommandBufferSystem : CommandBufferSystem;
