/*
 * Compares the current tick with a stored one and switches an enableable tag on or off
 * accordingly, once for shooters and once for projectiles. The shooting and destroying systems
 * then query for the enabled tag and needn't compare ticks themselves.
 */
namespace Pexa.Common.Gameplay.Ranged;

/// <summary>Marks the characters whose next shot is due.</summary>
[InGroup<RangedWeaponCheckersSystemsGroup>]
public sealed class RangedWeaponShotTriggerCheck : SystemBase
{
    Query _shooters = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        // Present also matches entities whose tag is disabled. With All, a tag once switched off
        // would never be found and switched on again.
        Require(
            _shooters = Query().All<RangedWeaponShotTriggerData>().Present<RangedWeaponRequireToShootTag>().Simulated(),
            nameof(RangedWeaponShotTriggerData)
        );
    }

    protected override void OnUpdate()
    {
        ref readonly var context = ref World.Singleton<WorldContext>();
        foreach (var row in _shooters)
            row.SetEnabled<RangedWeaponRequireToShootTag>(
                context.CurrentTickIsNewerThan(row.Get<RangedWeaponShotTriggerData>().Shot)
            );
    }
}

/// <summary>Marks the projectiles whose lifetime is over.</summary>
[InGroup<RangedWeaponCheckersSystemsGroup>]
public sealed class RangeWeaponProjectileDestroyCheckSystem : SystemBase
{
    Query _projectiles = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require(
            _projectiles = Query().All<RangedWeaponProjectile>().Present<RangedWeaponProjectileTickTag>().Simulated(),
            nameof(RangedWeaponProjectile)
        );
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<WorldContext>().CurrentTick;
        // Written in both directions in each update. With a DestroyTick of 200, the tag is off at
        // 200 and on from 201.
        foreach (var row in _projectiles)
            row.SetEnabled<RangedWeaponProjectileTickTag>(
                now.IsNewerThan(row.Get<RangedWeaponProjectile>().DestroyTick)
            );
    }
}
