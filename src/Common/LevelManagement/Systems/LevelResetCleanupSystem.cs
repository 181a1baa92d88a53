/*
 * Destroys all level reset requests as the last step of the reset group, once the systems before
 * it have run.
 */
namespace Pexa.Common.LevelManagement.Systems;

[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<LevelResetSystemGroup>(Last = true)]
public sealed class LevelResetCleanupSystem : SystemBase
{
    protected override void OnCreate() => Require<LevelResetRequest>();

    protected override void OnUpdate() => Query<LevelResetRequest>().DestroyAll();
}
