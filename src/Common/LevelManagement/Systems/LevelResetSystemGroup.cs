namespace Pexa.Common.LevelManagement.Systems;

/// <summary>Systems that reset the level without loading it again. They run after the ticks of the frame.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
public sealed class LevelResetSystemGroup : SystemGroup;
