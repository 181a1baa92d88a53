/*
 * Holds the actions that use up, drop and create items. The first three only change counters or a
 * flag in ItemConsumableData on the entity itself. The other two affect other entities and so go
 * through the command buffer: one builds a loose pickup from the dispenser template, the other
 * sends a request to the dispenser manager found in a view slot.
 */
namespace Pexa.Common.LocoStateMachine.Actions;

// Using up and dropping an item is only recorded here; the item systems then do it.

public struct DecreasePickupExpireTimerActionHandler
    : IActionHandler<DecreasePickupExpireTimerActionHandler, ItemConsumableData>
{
    /// <summary>
    /// One run adds one tick, so the time used up is the number of times this action ran.
    /// </summary>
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

/// <summary>Creates an item in front of the owner.</summary>
public struct SpawnItemActionHandler : IActionHandlerWithPreset<SpawnItemActionHandler, LocalTransform, ItemType>
{
    public static void Execute(ref LocalTransform transform, in ItemType preset, in StateMachineContext context)
    {
        ref readonly var world = ref context.WorldContext;

        var commands = context.CommandBuffer;
        ref readonly var rules = ref context.Singletons;
        ref readonly var items = ref rules.ItemTable;
        items.TryGetItemCommonData(preset, out var data);
        // The new entity comes from the command buffer, so everything done to it below is recorded
        // in the same buffer, after this call.
        var pickup = commands.Instantiate(items.DispenserTemplateEntity);
        commands.Set(pickup, ItemDispenserState.Loose(preset, -1, world.TickIn(data.PickupDespawnAfterDropDelay)));
        commands.Remove<CheckWallDispenserTag>(pickup);
        // The offset is relative to the owner, so the pickup appears on the side that the owner
        // faces.
        commands.Set(pickup, LocalTransform.At(transform.TransformPoint(rules.Constants.PickupDropOffset)));
        // Registers the pickup in the level's clean-up list; without a level entity there is no
        // list to add to.
        if (!rules.LevelEntity.IsNull)
            commands.Append(rules.LevelEntity, new CleanUpBuffer { Entity = pickup });
        // Only items with consumable data get a fresh counter; for others the template's
        // components are left as they are.
        if (items.TryGetItemConsumablesData(preset, out var consumables))
            commands.Set(pickup, ItemConsumableData.Fresh(consumables, world.SimulationTickRate));
    }
}

/// <summary>Makes a dispenser manager throw out its next item at the owner's position.</summary>
public struct SpawnItemFormQueueActionHandler
    : IActionHandlerWithPreset<SpawnItemFormQueueActionHandler, LocalToWorld, LocoStateMachineComponent, LocoViewSlot>
{
    public static void Execute(
        ref LocalToWorld transform,
        ref LocoStateMachineComponent machine,
        in LocoViewSlot preset,
        in StateMachineContext context
    )
    {
        // A slot without an entity is logged by the helper. A slot of another type than a
        // dispenser manager is passed over without a message.
        if (
            SlotActionHelper.TryGetValidSlot("SpawnItemFromQueue", machine, preset, context, out var slot, out _)
            && slot.Is(SlotType.DispenserManager)
        )
            context.CommandBuffer.Create(
                new SpawnFromQueueRequest
                {
                    Manager = slot.Value,
                    Position = transform.Position,
                    Rotation = transform.Rotation,
                }
            );
    }
}
