/*
 * Reads the trigger events of the physics step and ends each projectile that touched something
 * other than its shooter. The contact is turned into a RangedShot, which goes to PerformExplosion
 * or PerformHit depending on the preset, and then the end effect is shown. Projectiles that touch
 * nothing are left to RangedWeaponProjectileDestroySystem.
 */
using Pexa.Utils;

namespace Pexa.Common.Ranged.Systems;

/// <summary>Ends a projectile at its first contact, where it hits or explodes. It passes through the character who
/// fired it.</summary>
[InGroup<RangedWeaponSystemsGroup>(Last = true)]
public sealed class RangedWeaponProjectileInteractSystem : RangedWeaponSystem
{
    /// <summary>Distance from the muzzle, in metres, within which a hit counts as point-blank.</summary>
    const float PointBlank = 0.5f;

    /// <summary>
    /// Projectiles that exploded in the present update. It is cleared at the start of each, so it
    /// carries nothing over.
    /// </summary>
    readonly HashSet<Entity> _exploded = new(8);

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<RangedWeaponProjectile>();
    }

    protected override void OnUpdate(in RangedContext context)
    {
        _exploded.Clear();
        foreach (ref readonly var contact in context.Physics.TriggerEvents)
        {
            var (entity, other) = (contact.EntityA, contact.EntityB);
            var key = contact.ColliderKeyA;
            var otherKey = contact.ColliderKeyB;
            // The projectile can be either body of the event. The call takes entities and collider
            // keys by reference, so that afterwards entity is the projectile, and other and
            // otherKey belong to what it touched.
            if (
                !TriggerEventUtility.FindEntityAndColliderWithLookUp<RangedWeaponProjectile>(
                    World,
                    ref entity,
                    ref other,
                    ref key,
                    ref otherKey
                )
            )
                continue;
            var projectile = World.Get<RangedWeaponProjectile>(entity);
            // The shooter is ruled out before anything is ended, so a projectile that starts
            // inside its shooter's collider flies on.
            if (
                projectile.Source == other
                || !context.Weapons.TryGetItemRangedPresetHash(projectile.ItemType, out var hash)
            )
                continue;

            RangedWeaponsExtensions.EndProjectile(context, entity);
            if (!context.Settings.TryGetRangedWeaponPreset(hash, out var preset))
                continue;

            // A projectile can touch several parts of a body at once, but explodes only once.
            if (preset.WithExplosion && !_exploded.Add(entity))
                continue;
            var position = World.Get<LocalTransform>(entity).Position;
            // The attack dates from the launch, and the direction is that of the present flight,
            // which gravity may have bent. A contact 0.3 m from the start names the touched entity
            // as PointBlank; one at 2 m leaves it null.
            var shot = new RangedShot
            {
                AttackStartTick = projectile.CreateTick,
                Source = projectile.Source,
                ItemType = projectile.ItemType,
                ItemSkinId = projectile.ItemSkinId,
                SettingsHash = hash,
                Direction = World.Get<PhysicsVelocity>(entity).Linear.NormalizeOrZero(),
                PointBlank = Vector3.Distance(position, projectile.StartPos) < PointBlank ? other : Entity.Null,
            };
            // An explosion needs only the place, while a hit also needs the touched entity and its
            // collider key. The 0 stands where a ray would give its hit fraction.
            if (preset.WithExplosion)
                RangedWeaponsExtensions.PerformExplosion(context, shot, preset, position);
            else
                RangedWeaponsExtensions.PerformHit(
                    context,
                    shot,
                    preset,
                    projectile.StartPos,
                    other,
                    0,
                    position,
                    otherKey
                );
            RangedWeaponsExtensions.ShowProjectileEnd(context, entity, projectile, preset, position);
        }
    }
}
