/*
 * Ends projectiles whose tick tag was enabled by the lifetime check, without their having hit
 * anything. For each, it looks up the preset of the item, sets off an explosion if the preset asks
 * for one, and shows the end effect.
 */
namespace Pexa.Common.Ranged.Systems;

/// <summary>Removes the projectiles whose lifetime is over; some explode then.</summary>
[InGroup<RangedWeaponSystemsGroup>(Last = true)]
public sealed class RangedWeaponProjectileDestroySystem : RangedWeaponSystem
{
    Query _expired = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        Require(
            _expired = Query().All<RangedWeaponProjectile, LocalTransform, RangedWeaponProjectileTickTag>().Simulated(),
            nameof(RangedWeaponProjectileTickTag)
        );
    }

    protected override void OnUpdate(in RangedContext context)
    {
        foreach (var row in _expired)
        {
            var projectile = row.Get<RangedWeaponProjectile>();
            if (!context.Weapons.TryGetItemRangedPresetHash(projectile.ItemType, out var hash))
                continue;
            // Done before the preset is looked up, so a projectile without a preset still ends,
            // just without explosion or effect.
            RangedWeaponsExtensions.EndProjectile(context, row.Entity);
            if (!context.Settings.TryGetRangedWeaponPreset(hash, out var preset))
                continue;

            // Read after EndProjectile, so that call must leave the transform readable during this
            // update.
            var position = row.Get<LocalTransform>().Position;
            // Both flags are needed: explosives without AutoDetonate just vanish. The attack dates
            // from this tick, not from the launch.
            if (preset.WithExplosion && preset.AutoDetonate)
                RangedWeaponsExtensions.PerformExplosion(
                    context,
                    new RangedShot
                    {
                        AttackStartTick = context.Tick,
                        Source = projectile.Source,
                        ItemType = projectile.ItemType,
                        ItemSkinId = projectile.ItemSkinId,
                        SettingsHash = hash,
                    },
                    preset,
                    position
                );
            RangedWeaponsExtensions.ShowProjectileEnd(context, row.Entity, projectile, preset, position);
        }
    }
}
