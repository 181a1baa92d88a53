/*
 * Keeps `Shot`, the tick of the first shot, in step with the trigger of the held item. A valid
 * `Shot` means that a shot is scheduled, and `RangedWeaponSpendConsumablesSystem` later compares
 * it with the current tick.
 */
namespace Pexa.Common.Ranged.Systems;

/// <summary>Schedules the first shot when a character starts to use a ranged weapon, and cancels it when the character
/// releases the trigger.</summary>
[InGroup<RangedWeaponSystemsGroup>]
public sealed class RangedWeaponTriggerActivateSystem : SystemBase
{
    Query _holders = null!;

    protected override void OnCreate()
    {
        Require<ItemWithRangedWeaponAssociationSingletonStorage>();
        Require<RangedWeaponsSettingsSingletonStorage>();
        Require<WorldContext>();
        Require<TickRate>();
        _holders = Query().All<ItemHandCharacter, RangedWeaponShotTriggerData>().Simulated();
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<WorldContext>().CurrentTick;
        var step = World.Singleton<TickRate>().Step;
        var weapons = World.Singleton<ItemWithRangedWeaponAssociationSingletonStorage>();
        var settings = World.Singleton<RangedWeaponsSettingsSingletonStorage>();
        foreach (var row in _holders)
        {
            ref var hand = ref row.Get<ItemHandCharacter>();
            ref var shot = ref row.Get<RangedWeaponShotTriggerData>().Shot;
            // The reset also prepares the next press, because the branch below schedules only
            // while `Shot` is not valid. For the same reason a trigger that stays pressed does not
            // push the shot back in later ticks.
            if (!hand.Triggered.IsValid)
                shot = default;
            else if (
                !shot.IsValid
                && hand.Status == ItemStatus.Active
                && weapons.TryGetItemRangedPresetHash(hand.Type, out var hash)
                && settings.TryGetRangedWeaponPreset(hash, out var preset)
            )
                shot = now.Add(TimeExtensions.TicksByStep(preset.FirstShotAnimationDelay, step));
        }
    }
}
