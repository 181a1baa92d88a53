/*
 * Fires for each shooter whose RangedWeaponRequireToShootTag is enabled. OnUpdate sets the tick of
 * the next shot and calls Shoot, which finds the muzzle, draws a random direction for each ray or
 * projectile and shows a flash. HandleProjectile then launches an entity whose flight other
 * systems end, while HandleHitScan casts a ray and deals with the hit in the same update. All
 * elements of a shot share the muzzle and one random sequence.
 */
namespace Pexa.Common.Ranged.Systems;

/// <summary>Fires the shots that are due: either as rays that hit at once, or as flying projectiles. The random seed of
/// the spread is the tick, so that server and clients get the same spread.</summary>
[InGroup<RangedWeaponSystemsGroup>]
[After<RangedWeaponTriggerActivateSystem>]
public sealed class RangedWeaponShootingSystem : RangedWeaponSystem
{
    /// <summary>
    /// Keeps the seeds of neighbouring ticks apart: tick 10 gives 40960 and tick 11 gives 45056.
    /// </summary>
    const uint SeedStep = 4096;

    /// <summary>Metres by which a bullet mark is sunk into the surface, so that it never floats above it.</summary>
    const float MarkDepth = 0.01f;

    Query _shooters = null!;

    /// <summary>One ray or projectile of a shot.</summary>
    public struct RangedWeaponShootElement
    {
        public Entity Source;
        public Vector3 Start;
        public Vector3 Direction;
        public ItemType Type;
        public int SkinId;
        public bool IsProjectile;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<ConstantSingleton>();
        // All matches only enabled tags, so shooters that aren't due yet don't get into the loop.
        Require(
            _shooters = Query()
                .All<RangedWeaponShotTriggerData, ItemHandCharacter, ItemConsumableData>()
                .All<LocalTransform, TargetingComponent, RangedWeaponRequireToShootTag>()
                .Simulated(),
            nameof(RangedWeaponRequireToShootTag)
        );
    }

    protected override void OnUpdate(in RangedContext context)
    {
        foreach (var row in _shooters)
        {
            // If the trigger was released in this very tick, the shot that was due is cancelled; no charge was taken
            // for it.
            ref var shot = ref row.Get<RangedWeaponShotTriggerData>().Shot;
            // The shot is checked for validity although the tag is enabled, because
            // RangedWeaponTriggerActivateSystem runs earlier in this group and the tag may be
            // older than its changes. Without a preset for the item in hand, the due tick stays as
            // it is.
            var hand = row.Get<ItemHandCharacter>();
            if (!shot.IsValid || !context.TryGetPreset(hand.Type, out var hash, out var preset))
                continue;
            // Writes the next due tick straight into the component. It counts from this tick and
            // not from the one that was due, so a late shot delays those that follow instead of
            // being caught up.
            shot = context.Tick.Add(TimeExtensions.TicksByStep(preset.FireDelay, context.DT));
            Shoot(context, row.Entity, hand, row.Get<LocalTransform>(), row.Get<TargetingComponent>(), hash, preset);
        }
    }

    void Shoot(
        in RangedContext context,
        Entity shooter,
        in ItemHandCharacter hand,
        in LocalTransform transform,
        in TargetingComponent targeting,
        int hash,
        in RangedWeaponPreset preset
    )
    {
        // The seed depends on the tick alone, so shooters who fire in the same tick draw the same
        // numbers.
        var random = new XorShift(context.Tick.Index * SeedStep);
        // Reused for all elements of the shot; only Direction changes in the loop.
        var element = new RangedWeaponShootElement
        {
            Source = shooter,
            Start = Muzzle(transform, targeting),
            Type = hand.Type,
            SkinId = hand.SkinId,
            IsProjectile = preset.IsKinematic,
        };
        for (var i = 0; i < preset.CountProjectilesInShot; i++)
        {
            // Yaw must be drawn before pitch on every side, since swapping them would give a
            // different spread for the same seed. With a MaxMissAngle of 3, each lies between -3
            // and 3 degrees.
            var yaw = random.NextFloat(-preset.MaxMissAngle, preset.MaxMissAngle);
            var pitch = random.NextFloat(-preset.MaxMissAngle, preset.MaxMissAngle);
            var miss = Euler.Zxy(new Vector3(pitch, yaw, 0));
            // Spread and aim are combined in the shooter's own space and only then turned into the
            // world's.
            element.Direction = transform.TransformDirection((miss * targeting.TargetingVerticalDirection).Forward());
            ShowMuzzleFlash(context, element, hand, transform, preset);
            if (element.IsProjectile)
                HandleProjectile(context, element, hash, preset);
            else
                HandleHitScan(context, element, hand, hash, preset);
        }
    }

    /// <summary>Returns the point at which shots leave the weapon. It follows the aim, but not the spread.</summary>
    public static Vector3 Muzzle(in LocalTransform transform, in TargetingComponent targeting)
    {
        var aim = transform.TransformDirection(targeting.TargetingVerticalDirection.Forward());
        // If the aim is straight up or down, the cross product is zero, and so is this vector. The
        // sideways offset is then dropped instead of becoming NaN.
        var left = Vector3.Cross(aim, Vector3.UnitY).NormalizeOrZero();
        // Only the height is taken in the shooter's space; the other two offsets follow the aim.
        // For an unrotated, unscaled shooter at the origin who aims along (0, 0, 1), left is (-1,
        // 0, 0), and the offset (0.2, 1.5, 0.8) gives the point (0.2, 1.5, 0.8).
        return transform.TransformPoint(new Vector3(0, targeting.Offset.Y, 0))
            + aim * targeting.Offset.Z
            - left * targeting.Offset.X;
    }

    static void ShowMuzzleFlash(
        in RangedContext context,
        in RangedWeaponShootElement shot,
        in ItemHandCharacter hand,
        in LocalTransform transform,
        in RangedWeaponPreset preset
    )
    {
        if (
            !preset.HasMuzzleFlashEffect
            || !context.Effects.TryGetImpactEffect(preset.MuzzleFlashEffect, hand, out var flash)
        )
            return;
        // Takes its values from the shooter's transform, but the position is replaced by the
        // muzzle.
        context.Commands.Create(
            flash.At(transform) with
            {
                Target = shot.Source,
                Start = context.Tick,
                Position = shot.Start,
                AssociatedWithEntity = shot.Source,
            }
        );
    }

    void HandleProjectile(
        in RangedContext context,
        in RangedWeaponShootElement shot,
        int hash,
        in RangedWeaponPreset preset
    )
    {
        // The index points into the buffer of projectile templates. Weapons without a template of
        // their own use the default one.
        var template = context.Settings.TryGetProjectileTemplateEntityIndex(hash, out var index)
            ? World.SingletonBuffer<RangedWeaponProjectileGroupElement>()[index].ProjectileTemplateEntity
            : context.Settings.DefaultProjectileTemplateEntity;
        // The new entity exists only once the buffer is played back, so its components must be
        // added through the same buffer.
        var projectile = context.Commands.Instantiate(template);
        context.Commands.Add(projectile, new GravityFactor(preset.Gravity));
        context.Commands.Add(projectile, new LocalTransform(shot.Start, Rotations.Look(shot.Direction, Vector3.UnitY)));
        context.Commands.Add(projectile, new PhysicsVelocity(shot.Direction * preset.Speed));
        // The lifetime is the number of ticks in which the launch speed covers MaxDistance,
        // rounded down: 50 m at 30 m/s with a step of 0.02 s gives 50 / 0.6 = 83 ticks. A path
        // bent by gravity doesn't change it.
        context.Commands.Add(
            projectile,
            new RangedWeaponProjectile
            {
                CreateTick = context.Tick,
                DestroyTick = context.Tick.Add((preset.MaxDistance / (preset.Speed * context.DT)).TruncToInt()),
                StartPos = shot.Start,
                Source = shot.Source,
                ItemType = shot.Type,
                ItemSkinId = shot.SkinId,
            }
        );
    }

    void HandleHitScan(
        in RangedContext context,
        in RangedWeaponShootElement shot,
        in ItemHandCharacter hand,
        int hash,
        in RangedWeaponPreset preset
    )
    {
        ref readonly var constants = ref World.Singleton<ConstantSingleton>();
        // The ray ends at MaxDistance, so anything farther away counts as a miss. Only what
        // ProjectileHitMask lets through can be hit.
        var hasHit = context.Physics.CastRay(
            shot.Start,
            shot.Start + preset.MaxDistance * shot.Direction,
            preset.ProjectileHitMask,
            out var hit
        );
        // Handled before the return for misses, because a shot that hits nothing leaves a trail
        // too. Its time is then the range divided by the trail's speed: 100 m at 200 m/s takes 0.5
        // seconds.
        if (preset.HasTrailEffect && context.Effects.TryGetImpactEffect(preset.TrailEffect, hand, out var trail))
        {
            // If the shot hits nothing, the trail covers the whole range.
            var seconds = hasHit
                ? constants.HitScanProjectilesTrailLifeTime
                : preset.MaxDistance / constants.HitScanProjectilesTrailSpeed;
            context.Commands.Create(
                new ImpactEffectCreateRequest
                {
                    Target = shot.Source,
                    Start = context.Tick,
                    EffectPresetId = trail.PresetId,
                    Position = shot.Start,
                    Speed = constants.HitScanProjectilesTrailSpeed,
                    Direction = shot.Direction,
                    Duration = Ticks(seconds, context.DT),
                }
            );
        }
        if (!hasHit)
            return;

        // The mark faces along the surface normal and not along the shot, so it lies flat even
        // after a slanting hit.
        if (preset.HasHitEffect && context.Effects.TryGetImpactEffect(preset.HitEffect, hand, out var hitEffect))
            context.Commands.Create(
                new ImpactEffectCreateRequest
                {
                    Target = shot.Source,
                    Start = context.Tick,
                    EffectPresetId = hitEffect.PresetId,
                    Position = hit.Position - MarkDepth * hit.SurfaceNormal,
                    Rotation = Rotations.Look(hit.SurfaceNormal, Vector3.UnitY),
                    Direction = shot.Direction,
                    Duration = Ticks(constants.ShotDecalLifeTimes, context.DT),
                    AssociatedWithEntity = shot.Source,
                }
            );
        // A fraction of 0 means that the ray hit right at the muzzle, and only then is the hit
        // entity named as point-blank. Projectiles use a distance instead.
        var fired = new RangedShot
        {
            AttackStartTick = context.Tick,
            Source = shot.Source,
            ItemType = shot.Type,
            ItemSkinId = shot.SkinId,
            SettingsHash = hash,
            Direction = shot.Direction,
            PointBlank = hit.Fraction > 0 ? Entity.Null : hit.Entity,
        };
        // With an explosion, the hit entity isn't passed on by itself; the blast starts from the
        // point of impact.
        if (preset.WithExplosion)
            RangedWeaponsExtensions.PerformExplosion(context, fired, preset, hit.Position);
        else
            RangedWeaponsExtensions.PerformHit(
                context,
                fired,
                preset,
                shot.Start,
                hit.Entity,
                hit.Fraction,
                hit.Position,
                hit.ColliderKey
            );
    }

    /// <summary>
    /// Negative counts become 0 before the cast, since -1 as a uint would be over four billion
    /// ticks.
    /// </summary>
    static uint Ticks(float seconds, float dt) => (uint)Math.Max(0, TimeExtensions.TicksByStep(seconds, dt));
}
