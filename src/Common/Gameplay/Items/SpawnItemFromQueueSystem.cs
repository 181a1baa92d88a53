namespace Pexa.Common.Items;

/// <summary>Lets level objects throw out items that a dispenser manager chooses. All requests of a tick use the same
/// random seed.</summary>
[InGroup<PredictedFixedStepGroup>]
[Before<ItemDispenserUpdateSystem>]
[Before<AfterFrameDataSystemEcb>]
public sealed class SpawnItemFromQueueSystem : SystemBase
{
    const uint SeedStep = 4096;

    protected override void OnCreate()
    {
        Require<SpawnFromQueueRequest>();
        Require<ConstantSingleton>();
        Require<ItemCommonDataTable>();
        Require<WorldContext>();
    }

    protected override void OnUpdate()
    {
        ref readonly var context = ref World.Singleton<WorldContext>();
        var items = World.Singleton<ItemCommonDataTable>();
        var offset = World.Singleton<ConstantSingleton>().PickupDropOffset;
        var random = new XorShift(
            SeedStep * (context.CurrentTick.IsValid ? context.CurrentTick.Index : (uint)context.SimulationTickRate)
        );
        var later = World.Commands<AfterFrameDataSystemEcb>();
        using var managerChanges = World.NewCommands();
        foreach (var row in Query<SpawnFromQueueRequest>())
        {
            later.Destroy(row.Entity);
            ref var request = ref row.Get<SpawnFromQueueRequest>();
            if (
                !World.Has<LastItemBuffer>(request.Manager)
                || !World.TryGet(request.Manager, out ItemDispenserQueueManager manager)
            )
                continue;

            var item = ItemDispenserUpdateSystem.Choose(
                ref manager,
                World.Buffer<LastItemBuffer>(request.Manager),
                random
            );
            managerChanges.Set(request.Manager, manager);

            items.TryGetItemCommonData(item, out var data);
            var lifetime = TimeExtensions.TicksByRate(data.PickupDespawnAfterDropDelay, context.SimulationTickRate);
            var pickup = later.Instantiate(items.DispenserTemplateEntity);
            later.Set(pickup, ItemDispenserState.Loose(item, 0, context.CurrentTick.Add(lifetime)));
            later.Remove<CheckWallDispenserTag>(pickup);
            later.Set(pickup, LocalTransform.At(request.Position + Vector3.Transform(offset, request.Rotation)));
            if (items.TryGetItemConsumablesData(item, out var consumables))
                later.Set(pickup, ItemConsumableData.Fresh(consumables, context.SimulationTickRate));
        }
        managerChanges.Playback();
    }
}
