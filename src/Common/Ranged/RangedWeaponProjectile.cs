namespace Pexa.Common.Ranged;

/// <summary>On a character: the next shot is fired after this tick. It is invalid if none is planned.</summary>
[Sync]
public struct RangedWeaponShotTriggerData : IComponent
{
    public NetworkTick Shot;
}

/// <summary>Enabled while a shot is due.</summary>
public struct RangedWeaponRequireToShootTag : IComponent, IEnableable;

[Sync]
public struct RangedWeaponProjectile : IComponent
{
    public NetworkTick CreateTick;

    [Sync]
    public NetworkTick DestroyTick;

    [Sync(Quantization = 1000)]
    public Vector3 StartPos;

    [Sync]
    public Entity Source;

    [Sync]
    public ItemType ItemType;

    [Sync]
    public int ItemSkinId;
}

/// <summary>Enabled once the lifetime of a projectile is over.</summary>
public struct RangedWeaponProjectileTickTag : IComponent, IEnableable;
