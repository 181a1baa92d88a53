/*
 * Applies each HitDamage entity to the Health of the character it names, in the predicted fixed
 * step after AfterFrameDataSystemEcb has applied its recorded changes.
 */
namespace Pexa.Common.Combat;

/// <summary>Kills those who were hit by a killing attack.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<AfterFrameDataSystemEcb>]
public sealed class DamageSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<Health>();
        Require<HitDamage>();
    }

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in Query<HitDamage>())
        {
            ref readonly var hit = ref row.Get<HitDamage>();
            if (!World.Has<Health>(hit.DamagedCharacter))
                continue;
            ref var health = ref World.Get<Health>(hit.DamagedCharacter);
            if (!health.IsDead)
                health.Hp -= CalcDamage(hit, health.Hp);
            // Recorded only, and played back after the loop, so the set being iterated doesn't
            // change.
            commands.Destroy(row.Entity);
        }
        commands.Playback();
    }

    /// <summary>
    /// All or nothing: at 80 hp a killing hit takes 80 and leaves 0, while another hit takes 0.
    /// </summary>
    public static float CalcDamage(in HitDamage hitDamage, float hp) => hitDamage.AttackShouldKillEnemy ? hp : 0;
}
