/*
 * Passes the consumable rules of the held item, and the holder's own `ItemConsumableData` by
 * reference, to `ExpireConsumables`. What decides this is the `Shot` tick that
 * `RangedWeaponTriggerActivateSystem` schedules, so this system must run after that one; it reads
 * the tick but does not change it.
 */
namespace Pexa.Common.Ranged.Systems;

/// <summary>Takes charges, time, or both from a weapon for each shot that is due, whether it hits or not.</summary>
[InGroup<RangedWeaponSystemsGroup>]
[After<RangedWeaponTriggerActivateSystem>]
[Before<RangedWeaponShootingSystem>]
public sealed class RangedWeaponSpendConsumablesSystem : SystemBase
{
    Query _shooters = null!;

    protected override void OnCreate()
    {
        Require<ItemCommonDataTable>();
        Require<TickRate>();
        Require<WorldContext>();
        Require(
            _shooters = Query().All<ItemHandCharacter, ItemConsumableData, RangedWeaponShotTriggerData>().Simulated(),
            nameof(RangedWeaponShotTriggerData)
        );
    }

    protected override void OnUpdate()
    {
        ref readonly var context = ref World.Singleton<WorldContext>();
        var items = World.Singleton<ItemCommonDataTable>();
        var tickRate = World.Singleton<TickRate>().SimulationTickRate;
        // Nothing is taken while the current tick is not newer than `Shot`, or when the table has
        // no consumables entry for the type of the held item.
        foreach (var row in _shooters)
            if (
                context.CurrentTickIsNewerThan(row.Get<RangedWeaponShotTriggerData>().Shot)
                && items.TryGetItemConsumablesData(row.Get<ItemHandCharacter>().Type, out var item)
            )
                RangedWeaponsExtensions.ExpireConsumables(item, ref row.Get<ItemConsumableData>(), tickRate);
    }
}
