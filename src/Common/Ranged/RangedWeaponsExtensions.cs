namespace Pexa.Common.Ranged;

/// <summary>Describes a shot: what was fired, by whom and when.</summary>
public struct RangedShot
{
    public NetworkTick AttackStartTick;
    public Entity Source;
    public ItemType ItemType;
    public int ItemSkinId;
    public int SettingsHash;

    /// <summary>Direction of the shot, normalised.</summary>
    public Vector3 Direction;

    /// <summary>A character who stood right at the muzzle, or null. The side from which they were hit is unknown, so
    /// they are pushed in the direction of the shot.</summary>
    public Entity PointBlank;
}

/// <summary>Functions by which all ranged weapons do damage: either a hit on one body, or an explosion that hits
/// everybody around.</summary>
public static class RangedWeaponsExtensions
{
    /// <summary>Takes off charges and time for one shot.</summary>
    public static void ExpireConsumables(in ItemConsumables item, ref ItemConsumableData remaining, int tickRate)
    {
        if (item.HasCharges)
            remaining.Charges = Math.Max(0, remaining.Charges - item.UsingExpireCharges);
        if (item.HasTimer)
            remaining.TimerTicks = Math.Max(
                0,
                remaining.TimerTicks - TimeExtensions.TicksByRate(item.UsingExpireTimer, tickRate)
            );
    }

    /// <summary>Returns the effect of a hit at a distance relative to the weapon's range: the first grade that doesn't
    /// start farther away.</summary>
    public static RangedWeaponHitReactionGrade GradeAt(
        ReadOnlySpan<RangedWeaponHitReactionGrade> grades,
        float fraction
    )
    {
        foreach (ref readonly var grade in grades)
            if (grade.Fraction <= fraction)
                return grade;
        return default;
    }

    /// <summary>Hits one body, if it can be hit. Returns true when its reaction was recorded.</summary>
    /// <param name="origin">The point from which the hit pushes away.</param>
    /// <param name="hitFraction">Distance of the hit relative to the weapon's range, from 0 to 1.</param>
    public static bool PerformHit(
        in RangedContext context,
        in RangedShot shot,
        in RangedWeaponPreset preset,
        Vector3 origin,
        Entity hitEntity,
        float hitFraction,
        Vector3 hitPosition,
        ColliderKey hitColliderKey
    )
    {
        var world = context.World;
        if (hitEntity == shot.Source && !preset.FriendlyFire || !world.Has<HitReactionComponent>(hitEntity))
            return false;
        var hasTeam = world.TryGet(hitEntity, out TeamLink team);
        if (
            hasTeam
            && !context.FriendlyFireAllowed
            && !team.Team.IsNull
            && world.TryGet(shot.Source, out TeamLink own)
            && own.Team == team.Team
        )
            return false;

        if (!context.Settings.TryGetRangedWeaponReactions(shot.SettingsHash, out var grades))
            return false;
        var grade = GradeAt(context.Settings.GetRangedWeaponReactions(grades), hitFraction);
        var hitType = grade.HitType == HitType.None ? context.Items.GetItemHitType(shot.ItemType) : grade.HitType;
        if (
            CombatExtensions.IsInvincibleToHitType(
                world,
                hitEntity,
                hitColliderKey,
                hitType,
                out var bodyPart,
                out var blockedEffect
            )
        )
        {
            if (!blockedEffect.PresetId.IsEmpty)
                context.Commands.Create(
                    blockedEffect.At(world.Get<LocalTransform>(hitEntity)) with
                    {
                        Target = hitEntity,
                        Start = context.Tick,
                        AssociatedWithEntity = hitEntity,
                    }
                );
            return false;
        }

        context.Commands.Set(
            hitEntity,
            new HitReactionComponent
            {
                HitReactionBeginTick = context.Tick,
                HitReactionFromAttackType = grade.AttackType,
                AffectedBodyPart = bodyPart,
                ItemType = shot.ItemType,
                ItemSkinId = shot.ItemSkinId,
                ActualSource = shot.Source,
                HitDirection = hitEntity == shot.PointBlank ? shot.Direction : (hitPosition - origin).NormalizeOrZero(),
                AttackStartTick = shot.AttackStartTick,
            }
        );
        var player = world.TryGet(shot.Source, out PlayerLink link) ? link.PlayerEntity : Entity.Null;
        IntervalProcessorsExtensions.UpdateHitMarks(
            world,
            context.Commands,
            hitEntity,
            shot.Source,
            player,
            context.Tick,
            TimeExtensions.TicksByRate(context.KillScore.NonSuicideTimeout, context.TickRate)
        );
        if (hasTeam && context.TryGetShake(preset.CameraShakeOnHitPresetHash, out var shake))
            context.Commands.Set(
                hitEntity,
                new CharacterCameraShakeComponent
                {
                    BeginTick = context.Tick,
                    EndTick = context.Tick.Add(TimeExtensions.TicksByRate(shake.Duration, context.TickRate)),
                    ShakePresetID = preset.CameraShakeOnHitPresetHash,
                    EpicenterPosition = hitPosition,
                }
            );
        return true;
    }

    /// <summary>Hits everybody within the radius of the explosion. The effect decreases with the distance. Returns true
    /// when anybody was hit.</summary>
    public static bool PerformExplosion(
        in RangedContext context,
        in RangedShot shot,
        in RangedWeaponPreset preset,
        Vector3 center
    )
    {
        context.Hits.Clear();
        context.Physics.OverlapSphere(center, preset.ExplosionRadius, preset.ExplosionHitMask, context.Hits);
        var hasHit = false;
        foreach (var hit in context.Hits)
            hasHit |= PerformHit(
                context,
                shot,
                preset,
                center,
                hit.Entity,
                MathF.Abs(hit.Distance / preset.ExplosionRadius),
                hit.Position,
                hit.ColliderKey
            );
        return hasHit;
    }

    /// <summary>Removes a projectile. A client only disables it, until the server has removed it.</summary>
    public static void EndProjectile(in RangedContext context, Entity projectile)
    {
        if (context.World.HasAuthority)
            context.Commands.Destroy(projectile);
        else
            context.Commands.SetActive(projectile, false);
    }

    /// <summary>Shows the effect at the end of a projectile, and shakes the cameras nearby, whether it hit anybody or
    /// not.</summary>
    public static void ShowProjectileEnd(
        in RangedContext context,
        Entity entity,
        in RangedWeaponProjectile projectile,
        in RangedWeaponPreset preset,
        Vector3 position
    )
    {
        if (
            preset.HasHitEffect
            && context.Effects.TryGetImpactEffect(preset.HitEffect, projectile.ItemSkinId, out var effect)
        )
            context.Commands.Create(
                new ImpactEffects.ImpactEffectCreateRequest
                {
                    Target = entity,
                    Start = context.Tick,
                    EffectPresetId = effect.PresetId,
                    Position = position,
                    AssociatedWithEntity = projectile.Source,
                    PickupType = projectile.ItemType.EnumValue,
                    PickupSkinId = projectile.ItemSkinId,
                }
            );
        if (!context.TryGetShake(preset.CameraShakeOnHitPresetHash, out var shake))
            return;
        context.Shakes.Raise(
            context.World,
            context.Commands,
            shake,
            LocalTransform.At(position),
            new WorldImpulse
            {
                BeginTick = context.Tick,
                EndTick = context.Tick.Add(TimeExtensions.TicksByRate(shake.Duration, context.TickRate)),
                ShakePresetID = preset.CameraShakeOnHitPresetHash,
                Source = projectile.Source,
            }
        );
    }
}
