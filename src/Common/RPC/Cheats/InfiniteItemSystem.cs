/*
 * Refills the held item of each tagged player's character ahead of CharacterItemExpireSystem, so
 * that neither its charges nor its timer run out. Characters without an ItemHandCharacter, or with
 * a type that the item table lacks, are skipped.
 */
namespace Pexa.Common.RPC.Cheats;

/// <summary>On a player whose items are never used up.</summary>
public struct InfiniteItemTag : IComponent;

[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>(Last = true)]
[Before<CharacterItemExpireSystem>]
public sealed class InfiniteItemSystem : SystemBase
{
    protected override void OnCreate() => Require<InfiniteItemTag>();

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        var items = World.Singleton<ItemCommonDataTable>();
        foreach (var row in World.Query<InfiniteItemTag, CharacterLink>())
        {
            var character = row.Get<CharacterLink>().CharacterEntity;
            if (
                !World.TryGet(character, out ItemHandCharacter hand)
                || !items.TryGetItemConsumablesData(hand.Type, out var item)
            )
                continue;

            var fresh = ItemConsumableData.Fresh(item, World.Singleton<TickRate>().SimulationTickRate);
            ref var remaining = ref World.Get<ItemConsumableData>(character);
            remaining.Charges = fresh.Charges;
            // The timer's total grows by the ticks since the item was equipped: 300 fresh ticks
            // and 120 ticks since then give 420.
            if (item.HasTimer)
                remaining.TimerTicks = fresh.TimerTicks + now.TicksSince(hand.EquipTick);
        }
    }
}
