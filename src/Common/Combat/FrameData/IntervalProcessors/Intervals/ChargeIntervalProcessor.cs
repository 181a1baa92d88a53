/*
 * Adds an authored amount, which may be negative, to the held item's charges once, when the
 * interval begins.
 */
namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

/// <summary>Changes the charges of the held item.</summary>
public readonly struct ChargeIntervalProcessor : IIntervalProcessor<ChargeIntervalBlob>
{
    public static void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in ChargeIntervalBlob interval
    )
    {
        var item = character.ActiveItem.Type;
        if (
            item == ItemType.None
            || !context.Singletons.ItemTable.TryGetItemConsumablesData(item, out var consumables)
            || !consumables.HasCharges
        )
            return;
        ref var charges = ref character.ItemConsumable.Charges;
        // The lower limit is zero, so 1 charge with an increment of -3 becomes 0. No upper limit
        // applies here.
        charges = Math.Max(0, charges + interval.ChargesIncrement);
    }
}
