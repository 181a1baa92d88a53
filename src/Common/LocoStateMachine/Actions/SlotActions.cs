/*
 * Actions that a state machine runs on the contents of its view slots. Each Execute turns the hash
 * in its preset into a slot, through SlotActionHelper.TryGetValidSlot or, for collision, through
 * the machine's own index lookup, and does nothing if that fails. The view and collision actions
 * then set a flag at the slot's index in LocoViewSlotState. The others use the slot's entity
 * instead, and put a component or a request on the context's command buffer. Where an action suits
 * a single kind of slot, it also tests the slot's type flag before acting.
 */
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Items;
using Pexa.Common.LocoStateMachine.Conditions.MovingPlatform;
using Pexa.Common.MovingPlatform;

namespace Pexa.Common.LocoStateMachine.Actions;

// What is in a slot is another entity: it is never changed here, only switched in the slots' state or asked for by a request.

public struct EnableViewEntityActionHandler :
    IActionHandlerWithPreset<EnableViewEntityActionHandler, LocoStateMachineComponent, LocoViewSlotState, LocoViewSlot>
{
    public static void Execute(ref LocoStateMachineComponent machine, ref LocoViewSlotState state, in LocoViewSlot preset, in StateMachineContext context)
    {
        // Only the index is used, because the flag belongs to the machine's LocoViewSlotState and
        // not to the held entity. If the helper rejects the slot, the state keeps its earlier
        // flag.
        if (SlotActionHelper.TryGetValidSlot("Slots_EnableEntity", machine, preset, context, out _, out var index)) state.SetEnableState(index, true);
    }
}

public struct DisableViewEntityActionHandler :
    IActionHandlerWithPreset<DisableViewEntityActionHandler, LocoStateMachineComponent, LocoViewSlotState, LocoViewSlot>
{
    public static void Execute(ref LocoStateMachineComponent machine, ref LocoViewSlotState state, in LocoViewSlot preset, in StateMachineContext context)
    {
        if (SlotActionHelper.TryGetValidSlot("Slots_DisableEntity", machine, preset, context, out _, out var index)) state.SetEnableState(index, false);
    }
}

// A collider collides while its slot is on. These two leave slots of any other kind alone.

public struct DisableSlotCollisionEntityActionHandler :
    IActionHandlerWithPreset<DisableSlotCollisionEntityActionHandler, LocoStateMachineComponent, LocoViewSlotState, LocoViewSlot>
{
    /// <summary>
    /// Passes false to the shared Switch, so both collision actions follow the same checks and
    /// can't drift apart.
    /// </summary>
    public static void Execute(ref LocoStateMachineComponent machine, ref LocoViewSlotState state, in LocoViewSlot preset, in StateMachineContext context) =>
        Switch(machine, ref state, preset, context, false);

    /// <summary>
    /// Takes the machine by readonly reference, so the state is the only argument that is written
    /// to. EnableSlotCollisionEntityActionHandler calls this too, with on set to true.
    /// </summary>
    internal static void Switch(
        in LocoStateMachineComponent machine, ref LocoViewSlotState state, in LocoViewSlot preset, in StateMachineContext context, bool on)
    {
        // The order of the tests matters: the lookup sets the index, and the length test must pass
        // before Slots is read. With 3 slots, index 3 stops here and nothing is switched. HasFlag
        // also accepts combined types, such as the Visual | Collider that MachineTrait gives to
        // plain objects.
        if (machine.TryGetViewSlotIndex(preset.Hash, out var index) && index < context.Slots.Length &&
            context.Slots[index].Type.HasFlag(SlotType.Collider)) state.SetCollisionState(index, on);
    }
}

public struct EnableSlotCollisionEntityActionHandler :
    IActionHandlerWithPreset<EnableSlotCollisionEntityActionHandler, LocoStateMachineComponent, LocoViewSlotState, LocoViewSlot>
{
    public static void Execute(ref LocoStateMachineComponent machine, ref LocoViewSlotState state, in LocoViewSlot preset, in StateMachineContext context) =>
        DisableSlotCollisionEntityActionHandler.Switch(machine, ref state, preset, context, true);
}

/// <summary>What the object in the slot does from now on is credited to whoever hit the owner last.</summary>
public struct UpdateSlotHitMark : IActionHandlerWithPreset<UpdateSlotHitMark, HitmarkSource, LocoStateMachineComponent, LocoViewSlot>
{
    public static void Execute(ref HitmarkSource mark, ref LocoStateMachineComponent machine, in LocoViewSlot preset, in StateMachineContext context)
    {
        // MachineTrait adds a HitmarkSource to the contents of SpecialObject slots, so the type
        // test keeps this write to entities that were given one. The mark itself is only read
        // here.
        if (SlotActionHelper.TryGetValidSlot("Slot_HitMark_Update", machine, preset, context, out var slot, out _) &&
            slot.Type.HasFlag(SlotType.SpecialObject)) context.CommandBuffer.Set(slot.Value, mark);
    }
}

public struct ResetSlotHitMark : IActionHandlerWithPreset<ResetSlotHitMark, LocoStateMachineComponent, LocoViewSlot>
{
    public static void Execute(ref LocoStateMachineComponent machine, in LocoViewSlot preset, in StateMachineContext context)
    {
        // Overwrites the stored mark with a new one and leaves the component in place, so that
        // UpdateSlotHitMark can set it again later.
        if (SlotActionHelper.TryGetValidSlot("Slot_HitMark_Reset", machine, preset, context, out var slot, out _) &&
            slot.Type.HasFlag(SlotType.SpecialObject)) context.CommandBuffer.Set(slot.Value, new HitmarkSource());
    }
}

public struct DispenserEnableActionHandler : IActionHandlerWithPreset<DispenserEnableActionHandler, LocoStateMachineComponent, LocoViewSlot>
{
    public static void Execute(ref LocoStateMachineComponent machine, in LocoViewSlot preset, in StateMachineContext context)
    {
        // MachineTrait tests for a moving platform before it tests for a dispenser. An entity that
        // is both gets the type MovingPlatform alone, so no request is made for it here.
        if (SlotActionHelper.TryGetValidSlot("Slots_DispenserEnable", machine, preset, context, out var slot, out _) &&
            slot.Type.HasFlag(SlotType.Dispenser)) context.CommandBuffer.Create(new DispenserEnableRequest { IsEnabled = true, Entity = slot.Value });
    }
}

public struct DispenserDisableActionHandler : IActionHandlerWithPreset<DispenserDisableActionHandler, LocoStateMachineComponent, LocoViewSlot>
{
    public static void Execute(ref LocoStateMachineComponent machine, in LocoViewSlot preset, in StateMachineContext context)
    {
        // Uses the same request type as DispenserEnableActionHandler; IsEnabled alone tells the
        // two apart.
        if (SlotActionHelper.TryGetValidSlot("Slots_DispenserDisable", machine, preset, context, out var slot, out _) &&
            slot.Type.HasFlag(SlotType.Dispenser)) context.CommandBuffer.Create(new DispenserEnableRequest { IsEnabled = false, Entity = slot.Value });
    }
}

public struct MovingPlatformStartActionHandler : IActionHandlerWithPreset<MovingPlatformStartActionHandler, LocoStateMachineComponent, LocoViewSlot>
{
    public static void Execute(ref LocoStateMachineComponent machine, in LocoViewSlot preset, in StateMachineContext context)
    {
        // Starting is expressed as lifting a pause: the request has Pause = false, and it carries
        // no waypoint or speed.
        if (SlotActionHelper.TryGetValidSlot("Slots_MovingPlatformStart", machine, preset, context, out var slot, out _) &&
            slot.Type.HasFlag(SlotType.MovingPlatform)) context.CommandBuffer.Create(new MovingPlatformPauseRequest { Target = slot.Value, Pause = false });
    }
}

public struct MovingPlatformStopActionHandler : IActionHandlerWithPreset<MovingPlatformStopActionHandler, LocoStateMachineComponent, LocoViewSlot>
{
    public static void Execute(ref LocoStateMachineComponent machine, in LocoViewSlot preset, in StateMachineContext context)
    {
        // The request only pauses. Choosing another waypoint is the job of the
        // MovingPlatformForceMovementRequest that the two actions below create.
        if (SlotActionHelper.TryGetValidSlot("Slots_MovingPlatformStop", machine, preset, context, out var slot, out _) &&
            slot.Type.HasFlag(SlotType.MovingPlatform)) context.CommandBuffer.Create(new MovingPlatformPauseRequest { Target = slot.Value, Pause = true });
    }
}

/// <summary>Puts a platform at a waypoint, at once.</summary>
public struct MovingPlatformReset : IActionHandlerWithPreset<MovingPlatformReset, LocoStateMachineComponent, MovingPlatformSMData>
{
    public static void Execute(ref LocoStateMachineComponent machine, in MovingPlatformSMData preset, in StateMachineContext context)
    {
        // The preset holds a bare slot hash, so it is wrapped in a LocoViewSlot for the helper.
        // The slot's type isn't consulted here. Teleport is set and Speed is left out, because the
        // platform is placed and not driven.
        if (SlotActionHelper.TryGetValidSlot("MovingPlatfromReset", machine, new LocoViewSlot(preset.SlotHash), context, out var slot, out _))
            context.CommandBuffer.Create(new MovingPlatformForceMovementRequest
            {
                Teleport = true, TargetEntity = slot.Value, WaipointIndex = preset.WaypointIndex,
            });
    }
}

/// <summary>Sends a platform to a waypoint.</summary>
public struct MovingPlatformSetWaypoin : IActionHandlerWithPreset<MovingPlatformSetWaypoin, LocoStateMachineComponent, MovingPlatformForceMovementPreset>
{
    public static void Execute(ref LocoStateMachineComponent machine, in MovingPlatformForceMovementPreset preset, in StateMachineContext context)
    {
        // The slot hash and the waypoint are nested in preset.Data, with the speed beside them.
        // Teleport is left unset, which is what separates this request from the one in
        // MovingPlatformReset.
        if (SlotActionHelper.TryGetValidSlot("MovingPlatformSet", machine, new LocoViewSlot(preset.Data.SlotHash), context, out var slot, out _))
            context.CommandBuffer.Create(new MovingPlatformForceMovementRequest
            {
                TargetEntity = slot.Value, WaipointIndex = preset.Data.WaypointIndex, Speed = preset.Speed,
            });
    }
}
