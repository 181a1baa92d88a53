namespace Pexa.Common.LevelManagement.Systems;

/// <summary>Systems that reset the level without loading it again. They run after the ticks of the frame, so that the
/// characters that they request are created at the beginning of the next frame.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
public sealed class LevelResetSystemGroup : SystemGroup;

[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<LevelResetSystemGroup>(Last = true)]
public sealed class LevelResetCleanupSystem : SystemBase
{
    protected override void OnCreate() => Require<LevelResetRequest>();

    protected override void OnUpdate() => Query<LevelResetRequest>().DestroyAll();
}
