/*
 * Works in two stages on each simulated holder: the first update that finds the item used up sets
 * DisappearTime, and an update after that tick empties the hand and the consumable data. In
 * between, CharacterItemDropSystem refuses to drop the item.
 */
namespace Pexa.Common.Items;

/// <summary>Removes a used-up item from the character's hand, a moment after its last use.</summary>
[InGroup<PredictedFixedStepGroup>(Last = true)]
public sealed class CharacterItemExpireSystem : SystemBase
{
    Query _holders = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<ItemCommonDataTable>();
        Require<TickRate>();
        Require(_holders = Query().All<ItemHandCharacter, ItemConsumableData>().Simulated(), nameof(ItemHandCharacter));
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<WorldContext>().CurrentTick;
        var tickRate = World.Singleton<TickRate>().SimulationTickRate;
        var items = World.Singleton<ItemCommonDataTable>();
        foreach (var row in _holders)
        {
            ref var hand = ref row.Get<ItemHandCharacter>();
            ref var remaining = ref row.Get<ItemConsumableData>();
            if (
                hand.Type == ItemType.None
                || !items.TryGetItemConsumablesData(hand.Type, out var consumables)
                || !items.TryGetItemCommonData(hand.Type, out var data)
                || !IsUsedUp(hand, remaining, consumables, now)
            )
                continue;

            // Set only once, as otherwise each update would push the removal further away.
            if (!hand.DisappearTime.IsValid)
                hand.DisappearTime = now.Add(TimeExtensions.TicksByRate(data.DelayItemDisappear, tickRate));
            // With a delay of 30 ticks, an item used up at tick 500 is removed at 531. Even with
            // no delay it stays until the next tick.
            if (!now.IsNewerThan(hand.DisappearTime))
                continue;
            hand = default;
            remaining = default;
        }
    }

    /// <summary>
    /// Either limit is enough. An item equipped at tick 200 with 300 timer ticks still works at 500
    /// and is used up at 501.
    /// </summary>
    static bool IsUsedUp(
        in ItemHandCharacter hand,
        in ItemConsumableData remaining,
        in ItemConsumables item,
        NetworkTick now
    ) =>
        item.HasCharges && remaining.Charges < 1
        || item.HasTimer && now.IsNewerThan(hand.EquipTick.Add(remaining.TimerTicks));
}
