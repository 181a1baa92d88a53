namespace Pexa.Common.Items;

/// <summary>Removes dropped items when they were taken, or when their time is over. A client only removes the item's
/// view; the item itself is removed by the server.</summary>
[InGroup<PredictedFixedStepGroup>]
[Before<AfterLocoStateMachineCommandBufferSystem>]
public sealed class ItemDispenserDestroySystem : SystemBase
{
    Query _loose = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require(
            _loose = Query().All<TemporaryDispenserTag, ItemDispenserState>().Simulated(),
            nameof(TemporaryDispenserTag)
        );
    }

    protected override void OnUpdate()
    {
        ref readonly var context = ref World.Singleton<WorldContext>();
        foreach (var row in _loose)
        {
            ref var state = ref row.Get<ItemDispenserState>();
            var taken = state.DestroyAfterPick && state.CurrentItem == ItemType.None;
            if (!taken && !context.CurrentTickIsNewerThan(state.DelayedTimeOfDestroy))
                continue;

            if (!World.IsClient)
                World.Commands<BeginSimulationCommandBufferSystem>().Destroy(row.Entity);
            else if (row.Has<ItemDispenserViewData>())
                Release(ref row.Get<ItemDispenserViewData>().Entity);
        }
    }

    void Release(ref Entity view)
    {
        if (!World.TryGet(view, out ItemVisualLoadComponent visual))
            return;
        World
            .Commands<AfterLocoStateMachineCommandBufferSystem>()
            .Set(view, new ItemVisualLoadComponent { Visual = visual.Visual });
        view = Entity.Null;
    }
}
