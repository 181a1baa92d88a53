namespace Pexa.Client.UI.BattleUI;

/// <summary>Reports the item that the local hero holds, and its remaining charges and time.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class ItemInfoUiUpdateSystem : HudFeed<EquippedItemInfoEventReceiver>
{
    int _frameCounter;

    protected override void OnConnected()
    {
        Require<WorldContext>();
        Require<ItemCommonDataTable>();
        Require<ItemsViewDataTable>();
    }

    protected override void OnUpdate()
    {
        if (UiSystemHelper.ShouldUpdate(ref _frameCounter, UiSystemHelper.ITEM_INFO_UPDATE_FREQUENCY))
            Receiver.SetItemInfo(ReadHeldItem());
    }

    ItemModel ReadHeldItem()
    {
        ref readonly var context = ref World.Singleton<WorldContext>();
        foreach (var row in World.Query<ItemHandCharacter, ItemConsumableData, OwnedLocally>())
        {
            var hand = row.Get<ItemHandCharacter>();
            if (!World.Singleton<ItemsViewDataTable>().TryGetItemProgressBarData(hand.Type, out var visual))
                continue;
            World.Singleton<ItemCommonDataTable>().TryGetItemConsumablesData(hand.Type, out var full);
            var remaining = row.Get<ItemConsumableData>();
            var item = new ItemModel(hand.Type, visual, remaining.Charges, full.Charges, 0, 0);
            if (!full.HasTimer)
                return item;
            var ticksLeft = remaining.TimerTicks - context.CurrentTick.TicksSince(hand.EquipTick);
            return item with { Time = (float)ticksLeft / context.SimulationTickRate, MaxTime = full.ExpiringTime };
        }
        return default;
    }
}
