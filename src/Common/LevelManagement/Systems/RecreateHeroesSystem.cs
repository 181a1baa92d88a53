namespace Pexa.Common.LevelManagement.Systems;

/// <summary>Creates the new characters at once when play begins. Nobody sees a frame, and no client gets a snapshot,
/// in which all heroes are gone.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<LevelResetSystemGroup>(Last = true)]
[Before<LevelResetCleanupSystem>]
public sealed class RecreateHeroesSystem : SystemBase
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
