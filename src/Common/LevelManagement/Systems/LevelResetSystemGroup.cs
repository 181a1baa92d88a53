namespace Pexa.Common.LevelManagement.Systems;

/// <summary>Systems that reset the level without loading it again. They run after the ticks of the frame.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
public sealed class LevelResetSystemGroup : SystemGroup;

/// <summary>Creates the new characters at once when play begins. Nobody sees a frame, and no client gets a snapshot,
/// in which all heroes are gone.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<LevelResetSystemGroup>(Last = true)]
[Before<LevelResetCleanupSystem>]
public sealed class ReturnToStartSystem : SystemBase
{
    protected override void OnCreate() => Require<LevelResetRequest>();

    protected override void OnUpdate()
    {
        if (!World.TrySingleton(out GameFlowData flow) || flow.CurrentState != GameFlowState.Play)
            return;
        World.System<CreateCharacterForPlayersWithoutThemSystem>().UpdateNow();
        World.System<CharacterCreateSystem>().UpdateNow();
    }
}

[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<LevelResetSystemGroup>(Last = true)]
public sealed class LevelResetCleanupSystem : SystemBase
{
    protected override void OnCreate() => Require<LevelResetRequest>();

    protected override void OnUpdate() => Query<LevelResetRequest>().DestroyAll();
}
