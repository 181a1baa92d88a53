namespace Pexa.Common.Items;

/// <summary>Takes off charges or time for the uses that a character's state machine recorded in this tick. For an item
/// that is only used up by its hits, the recorded uses are dropped.</summary>
public static class ItemConsumableDecreaseTempHandler
{
    public static void Execute(
        in ItemHandCharacter activeItem,
        ref ItemConsumableData consumable,
        in ItemCommonDataTable items,
        int tickRate
    )
    {
        if (activeItem.Type.EnumValue == 0 || !items.TryGetItemConsumablesData(activeItem.Type, out var item))
            return;
        if (!item.ExpireSuccessHit)
        {
            if (item.HasCharges && consumable.ChargesCount > 0)
                consumable.Charges = Math.Max(
                    0,
                    consumable.Charges - consumable.ChargesCount * item.UsingExpireCharges
                );
            if (item.HasTimer && consumable.TicksCount > 0)
                consumable.TimerTicks = Math.Max(
                    0,
                    consumable.TimerTicks
                        - consumable.TicksCount * TimeExtensions.TicksByRate(item.UsingExpireTimer, tickRate)
                );
        }
        consumable.ChargesCount = consumable.TicksCount = 0;
    }
}
