/*
 * Looks up a weapon's preset, hit reactions and projectile template by hash. Presets are stored
 * directly in their map, whereas ReactionsMap and ProjectilesMap give an index into another list.
 * The lookups by hash return false while the settings blob is null.
 */
using System.Collections.Frozen;

namespace Pexa.Common.Ranged;

/// <summary>Singleton with the settings of all ranged weapons, by their hash.</summary>
public struct RangedWeaponsSettingsSingletonStorage : IComponent
{
    public Entity DefaultProjectileTemplateEntity;
    public Entity DefaultProjectileViewObject;
    public RangedWeaponsSettingsSingletonStoreBlob? RangedWeaponsSettingsBlob;

    public readonly bool TryGetRangedWeaponPreset(int hash, out RangedWeaponPreset preset)
    {
        preset = default;
        return RangedWeaponsSettingsBlob != null && RangedWeaponsSettingsBlob.Presets.TryGetValue(hash, out preset);
    }

    public readonly bool TryGetRangedWeaponReactions(int hash, out int index)
    {
        index = 0;
        return RangedWeaponsSettingsBlob != null && RangedWeaponsSettingsBlob.ReactionsMap.TryGetValue(hash, out index);
    }

    /// <summary>
    /// Takes only an index for which TryGetRangedWeaponReactions returned true, as nothing is
    /// checked here; the 0 left by a failed lookup may be another weapon's row.
    /// </summary>
    public readonly RangedWeaponHitReactionGrade[] GetRangedWeaponReactions(int index) =>
        RangedWeaponsSettingsBlob!.Reactions[index];

    public readonly bool TryGetProjectileTemplateEntityIndex(int hash, out int index)
    {
        index = 0;
        return RangedWeaponsSettingsBlob != null
            && RangedWeaponsSettingsBlob.ProjectilesMap.TryGetValue(hash, out index);
    }
}

/// <summary>
/// GradeAt takes the first grade whose Fraction isn't above the hit's, so each row of Reactions
/// must run from far to near: with 0.5 before 0, a hit at 0.7 gets the first and one at 0.3 the
/// second. With 0 in front, the other would not be reached.
/// </summary>
public sealed record RangedWeaponsSettingsSingletonStoreBlob(
    FrozenDictionary<int, RangedWeaponPreset> Presets,
    FrozenDictionary<int, int> ReactionsMap,
    RangedWeaponHitReactionGrade[][] Reactions,
    FrozenDictionary<int, int> ProjectilesMap
);

/// <summary>On the same entity as the settings: the projectile template of a weapon.</summary>
public struct RangedWeaponProjectileGroupElement : IBufferElement
{
    public Entity ProjectileTemplateEntity;
}
