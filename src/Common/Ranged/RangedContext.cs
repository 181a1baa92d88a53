/*
 * Gathers the singletons, settings and command buffer that ranged attacks use in one tick, and
 * hands them to the systems that carry out the attacks. On each update, RangedWeaponSystem builds
 * a new RangedContext and passes it to the derived system's own OnUpdate. The constructor reads
 * most singletons without a fallback, so OnCreate must have required them first. The hit list
 * belongs to the system and is only lent to the context.
 */
namespace Pexa.Common.Ranged;

/// <summary>Data that all ranged weapons of a tick share. They are judged by the present state of all components;
/// changes are recorded, and applied after the tick's attacks.</summary>
public readonly ref struct RangedContext
{
    public readonly World World;
    public readonly CommandBuffer Commands;
    public readonly NetworkTick Tick;
    public readonly int TickRate;
    public readonly float DT;
    public readonly PhysicsWorld Physics;
    public readonly ItemCommonDataTable Items;
    public readonly ItemWithRangedWeaponAssociationSingletonStorage Weapons;
    public readonly RangedWeaponsSettingsSingletonStorage Settings;
    public readonly SkinImpactEffectsStorage Effects;
    public readonly ShakePresetStorageSingleton Shakes;
    public readonly KillScoreSettings KillScore;
    public readonly bool FriendlyFireAllowed;

    /// <summary>Reused list for the bodies within an explosion.</summary>
    internal readonly List<DistanceHit> Hits;

    public RangedContext(World world, List<DistanceHit> hits)
    {
        ref readonly var context = ref world.Singleton<WorldContext>();
        World = world;
        Commands = world.Commands<AfterFrameDataSystemEcb>();
        Tick = context.CurrentTick;
        TickRate = context.SimulationTickRate;
        DT = context.DT;
        Physics = context.PhysicsWorld;
        Items = world.Singleton<ItemCommonDataTable>();
        Weapons = world.Singleton<ItemWithRangedWeaponAssociationSingletonStorage>();
        Settings = world.Singleton<RangedWeaponsSettingsSingletonStorage>();
        Effects = world.Singleton<SkinImpactEffectsStorage>();
        Shakes = world.Singleton<ShakePresetStorageSingleton>();
        KillScore = world.Singleton<KillScoreSettings>();
        // Coop settings are optional, unlike the singletons above: without them, PerformHit spares
        // members of the shooter's team.
        FriendlyFireAllowed = world.TrySingleton(out CoopSettings coop) && coop.AllowFriendlyFire;
        Hits = hits;
    }

    /// <summary>
    /// Goes from item to hash to preset. The hash is also the key to the weapon's reactions, and it
    /// can be set even when the result is false, if only the second lookup fails.
    /// </summary>
    public bool TryGetPreset(ItemType item, out int hash, out RangedWeaponPreset preset)
    {
        preset = default;
        return Weapons.TryGetItemRangedPresetHash(item, out hash)
            && Settings.TryGetRangedWeaponPreset(hash, out preset);
    }

    public bool TryGetShake(int hash, out ShakePresetBlob shake)
    {
        shake = default;
        // Hash 0 stands for no shake, so it is not looked up.
        if (hash == 0 || !Shakes.HasItem(hash, out var index))
            return false;
        shake = Shakes.GetPreset(index);
        return true;
    }
}

/// <summary>Base of the systems that need a <see cref="RangedContext"/>. They only run while all parts of it
/// exist.</summary>
public abstract class RangedWeaponSystem : SystemBase
{
    /// <summary>
    /// PerformExplosion clears this list before filling it, so its hits last only until the next
    /// explosion.
    /// </summary>
    readonly List<DistanceHit> _hits = new(16);

    /// <summary>
    /// A singleton that the constructor newly reads without a fallback needs its own line here, and
    /// an override must call this method.
    /// </summary>
    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<ItemCommonDataTable>();
        Require<ItemWithRangedWeaponAssociationSingletonStorage>();
        Require<RangedWeaponsSettingsSingletonStorage>();
        Require<SkinImpactEffectsStorage>();
        Require<ShakePresetStorageSingleton>();
        Require<KillScoreSettings>();
    }

    protected sealed override void OnUpdate() => OnUpdate(new RangedContext(World, _hits));

    protected abstract void OnUpdate(in RangedContext context);
}
