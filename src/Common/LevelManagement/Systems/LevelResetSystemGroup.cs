namespace Pexa.Common.LevelManagement.Systems;

/// <summary>The way back to the start of the level, without loading it again. After the ticks of the frame, so that the
/// characters that it asks for are made first thing in the next one.</summary>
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
