namespace Pexa.Common.LocoStateMachine.Actions;

// Using up and dropping are only noted here; the systems of items act on it.

public struct DecreasePickupExpireTimerActionHandler
    : IActionHandler<DecreasePickupExpireTimerActionHandler, ItemConsumableData>
{
    public static void Execute(ref ItemConsumableData item, in StateMachineContext context) => item.TicksCount++;
}

public struct DecreasePickupExpireChargesActionHandler
    : IActionHandler<DecreasePickupExpireChargesActionHandler, ItemConsumableData>
{
    public static void Execute(ref ItemConsumableData item, in StateMachineContext context) => item.ChargesCount++;
}

public struct PickUpDropActionHandler : IActionHandler<PickUpDropActionHandler, ItemConsumableData>
{
    public static void Execute(ref ItemConsumableData item, in StateMachineContext context) =>
        item.NeedDropFromSMAction = true;
}

/// <summary>Lays a new item in front of the owner.</summary>
public struct SpawnItemActionHandler : IActionHandlerWithPreset<SpawnItemActionHandler, LocalTransform, ItemType>
{
    public static void Execute(ref LocalTransform transform, in ItemType preset, in StateMachineContext context)
    {
        ref readonly var world = ref context.WorldContext;

        var commands = context.CommandBuffer;
        ref readonly var rules = ref context.Singletons;
        ref readonly var items = ref rules.ItemTable;
        items.TryGetItemCommonData(preset, out var data);
        var pickup = commands.Instantiate(items.DispenserTemplateEntity);
        commands.Set(pickup, ItemDispenserState.Loose(preset, -1, world.TickIn(data.PickupDespawnAfterDropDelay)));
        commands.Remove<CheckWallDispenserTag>(pickup);
        commands.Set(pickup, LocalTransform.At(transform.TransformPoint(rules.Constants.PickupDropOffset)));
        if (!rules.LevelEntity.IsNull)
            commands.Append(rules.LevelEntity, new CleanUpBuffer { Entity = pickup });
        if (items.TryGetItemConsumablesData(preset, out var consumables))
            commands.Set(pickup, ItemConsumableData.Fresh(consumables, world.SimulationTickRate));
    }
}

/// <summary>Lets a dispenser manager throw out its next item where the owner stands.</summary>
public struct SpawnItemFormQueueActionHandler
    : IActionHandlerWithPreset<SpawnItemFormQueueActionHandler, LocalToWorld, LocoStateMachineComponent, LocoViewSlot>
{
    public static void Execute(
        ref LocalToWorld place,
        ref LocoStateMachineComponent machine,
        in LocoViewSlot preset,
        in StateMachineContext context
    )
    {
        if (
            SlotActionHelper.TryGetValidSlot("SpawnItemFromQueue", machine, preset, context, out var slot, out _)
            && slot.Is(SlotType.DispenserManager)
        )
            context.CommandBuffer.Create(
                new SpawnFromQueueRequest
                {
                    Manager = slot.Value,
                    Position = place.Position,
                    Rotation = place.Rotation,
                }
            );
    }
}
