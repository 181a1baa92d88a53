namespace Pexa.Common.Ranged.Systems;

/// <summary>Ends the projectiles that touched nothing in their time.</summary>
[InGroup<RangedWeaponSystemsGroup>(Last = true)]
public sealed class RangedWeaponProjectileDestroySystem : RangedWeaponSystem
{
    Query _over = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        Require(
            _over = Query().All<RangedWeaponProjectile, LocalTransform, RangedWeaponProjectileTickTag>().Simulated(),
            nameof(RangedWeaponProjectileTickTag)
        );
    }

    protected override void OnUpdate(in RangedContext context)
    {
        foreach (var row in _over)
        {
            var projectile = row.Get<RangedWeaponProjectile>();
            if (!context.Weapons.TryGetItemRangedPresetHash(projectile.ItemType, out var hash))
                continue;
            RangedWeaponsExtensions.EndProjectile(context, row.Entity);
            if (!context.Settings.TryGetRangedWeaponPreset(hash, out var preset))
                continue;

            var position = row.Get<LocalTransform>().Position;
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
