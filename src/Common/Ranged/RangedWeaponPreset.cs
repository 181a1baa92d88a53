namespace Pexa.Common.Ranged;

[Flags]
public enum RangedMode
{
    None = 0,
    SemiAuto = 1,

    /// <summary>Shots are flying projectiles; otherwise they are rays that hit at once.</summary>
    IsKinematic = 2,

    /// <summary>A hit affects everybody within the explosion's radius.</summary>
    WithExplosion = 4,

    /// <summary>The shooter can hit themselves.</summary>
    FriendlyFire = 8,
    IsAutoTargetingActive = 16,
}

public struct RangedWeaponPreset
{
    public CollisionFilter ProjectileHitMask;
    public float MaxDistance;
    public float Speed;

    /// <summary>Seconds from pulling the trigger to the first shot.</summary>
    public float FirstShotAnimationDelay;

    /// <summary>Seconds between two shots.</summary>
    public float FireDelay;
    public byte CountProjectilesInShot;

    /// <summary>Maximum deviation to each side, in radians.</summary>
    public float MaxMissAngle;
    public RangedMode Modes;
    public CollisionFilter ExplosionHitMask;
    public float ExplosionRadius;
    public float Gravity;
    public NameHash<SkinEffectsListBlob> MuzzleFlashEffect;
    public NameHash<SkinEffectsListBlob> TrailEffect;
    public NameHash<SkinEffectsListBlob> HitEffect;

    /// <summary>Whether an exploding projectile also explodes at the end of its lifetime.</summary>
    public bool AutoDetonate;
    public NameHash<ShakePresetBlob> CameraShakeOnHitPresetHash;
    public bool Debug;

    public readonly bool HasMuzzleFlashEffect => MuzzleFlashEffect != 0;
    public readonly bool HasTrailEffect => TrailEffect != 0;
    public readonly bool HasHitEffect => HitEffect != 0;
    public readonly bool SemiAuto => (Modes & RangedMode.SemiAuto) != 0;
    public readonly bool IsKinematic => (Modes & RangedMode.IsKinematic) != 0;
    public readonly bool WithExplosion => (Modes & RangedMode.WithExplosion) != 0;
    public readonly bool FriendlyFire => (Modes & RangedMode.FriendlyFire) != 0;
    public readonly bool IsAutoTargetingActive => (Modes & RangedMode.IsAutoTargetingActive) != 0;
}

/// <summary>Effect of a hit from a certain distance on. `Fraction` is the distance relative to the weapon's range or
/// the explosion's radius, from 0 at the muzzle or the centre.</summary>
public struct RangedWeaponHitReactionGrade
{
    public AttackType AttackType;
    public HitType HitType;
    public float DistanceToTarget;
    public float Fraction;
}
