/*
 * Turns platform actions into movement requests. Both handlers look up the platform through
 * SlotActionHelper and, if the slot has an entity, record a MovingPlatformForceMovementRequest in
 * the command buffer; neither moves the platform itself. They differ in the request: the reset
 * sets Teleport and leaves Speed at its default, while the other sets Speed and leaves Teleport
 * false.
 */
namespace Pexa.Common.LocoStateMachine.Actions;

/// <summary>Teleports a platform to a waypoint.</summary>
public struct MovingPlatformReset
    : IActionHandlerWithPreset<MovingPlatformReset, LocoStateMachineComponent, MovingPlatformSMData>
{
    public static void Execute(
        ref LocoStateMachineComponent machine,
        in MovingPlatformSMData preset,
        in StateMachineContext context
    )
    {
        // The preset holds just a hash, and the helper expects a LocoViewSlot, whose hash it
        // searches for in the state machine.
        var name = new LocoViewSlot(preset.SlotHash);
        if (SlotActionHelper.TryGetValidSlot("MovingPlatfromReset", machine, name, context, out var slot, out _))
            context.CommandBuffer.Create(
                new MovingPlatformForceMovementRequest
                {
                    Teleport = true,
                    TargetEntity = slot.Value,
                    WaipointIndex = preset.WaypointIndex,
                }
            );
    }
}

/// <summary>Makes a platform move to a waypoint.</summary>
public struct MovingPlatformSetWaypoin
    : IActionHandlerWithPreset<MovingPlatformSetWaypoin, LocoStateMachineComponent, MovingPlatformForceMovementPreset>
{
    public static void Execute(
        ref LocoStateMachineComponent machine,
        in MovingPlatformForceMovementPreset preset,
        in StateMachineContext context
    )
    {
        // Slot and waypoint sit in the nested Data here; only the speed belongs to the outer
        // preset.
        var name = new LocoViewSlot(preset.Data.SlotHash);
        if (SlotActionHelper.TryGetValidSlot("MovingPlatformSet", machine, name, context, out var slot, out _))
            context.CommandBuffer.Create(
                new MovingPlatformForceMovementRequest
                {
                    TargetEntity = slot.Value,
                    WaipointIndex = preset.Data.WaypointIndex,
                    Speed = preset.Speed,
                }
            );
    }
}
