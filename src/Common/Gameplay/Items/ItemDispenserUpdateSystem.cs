namespace Pexa.Common.Items;

/// <summary>Refills the empty dispensers of a level: after the dispenser's delay, its manager chooses an item at
/// random. The random seed depends only on replicated values, so a predicting client chooses the same item as the
/// server.</summary>
[InGroup<PredictedFixedStepGroup>]
[Before<AfterFrameDataSystemEcb>]
[RunsIn(WorldKind.Server | WorldKind.Client)]
public sealed class ItemDispenserUpdateSystem : SystemBase
{
    const uint SeedStep = 4096;

    Query _managers = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<TickRate>();
        Require<ItemCommonDataTable>();
        Require<LevelMapLoaded>();
        Require(
            _managers = Query()
                .All<ItemDispenserQueueManager, DispenserManagerTargetBuffer, LastItemBuffer>()
                .Simulated(),
            nameof(ItemDispenserQueueManager)
        );
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<WorldContext>().CurrentTick;
        var tickRate = World.Singleton<TickRate>().SimulationTickRate;
        var items = World.Singleton<ItemCommonDataTable>();
        var commands = World.Commands<AfterFrameDataSystemEcb>();
        foreach (var row in _managers)
        {
            ref var manager = ref row.Get<ItemDispenserQueueManager>();
            var ring = row.Buffer<LastItemBuffer>();
            foreach (ref var target in row.Buffer<DispenserManagerTargetBuffer>())
                Update(target.Target, ref manager, ring, now, tickRate, items, commands);
        }
    }

    void Update(
        Entity dispenser,
        ref ItemDispenserQueueManager manager,
        DynamicBuffer<LastItemBuffer> ring,
        NetworkTick now,
        int tickRate,
        in ItemCommonDataTable items,
        CommandBuffer commands
    )
    {
        if (
            World.Has<Disabled>(dispenser)
            || !World.TryGet(dispenser, out ItemDispenser delays)
            || !World.TryGet(dispenser, out ItemDispenserState state)
            || state.CurrentItem != ItemType.None
            || state.IsPause
        )
            return;

        state.PrevItem = ItemType.None;
        if (!state.DelayedTimeOfSpawn.IsValid)
        {
            state.DelayedTimeOfSpawn = now.Add(TimeExtensions.TicksByRate(delays.Delay, tickRate));
            commands.Set(dispenser, state);
            return;
        }
        if (!now.IsNewerThan(state.DelayedTimeOfSpawn))
            return;

        state.CurrentItem = Choose(
            ref manager,
            ring,
            new XorShift(SeedStep * Math.Max(1, state.DelayedTimeOfSpawn.Index))
        );
        state.DelayedTimeOfSpawn = default;
        state.IsFirstSpawn = false;
        state.SpawnTick = now;
        commands.Set(dispenser, state);
        if (items.TryGetItemConsumablesData(state.CurrentItem, out var consumables))
            commands.Set(dispenser, ItemConsumableData.Fresh(consumables, tickRate));
    }

    internal static ItemType Choose(
        ref ItemDispenserQueueManager manager,
        DynamicBuffer<LastItemBuffer> ring,
        XorShift random
    )
    {
        Span<float> sums = stackalloc float[manager.ItemDispenserQueueManagerPreset.Chances.Length];
        var handler = new GetItemHandler(random, sums);
        handler.Next(ref manager, ring);
        return handler.ResultType;
    }
}
