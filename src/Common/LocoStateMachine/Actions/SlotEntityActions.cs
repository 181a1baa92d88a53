/*
 * Actions on the entity held in a view slot, built as small structs around one shared routine.
 * ISlotAction implements the handler's Execute: it finds the slot, checks its kind, and only then
 * calls the struct's own Execute with the entity and the command buffer. The structs therefore
 * supply just a name, a kind and a command. UpdateSlotHitMark also needs the owner's
 * HitmarkSource, which that routine doesn't pass on, so it implements the handler interface
 * directly and makes the same two checks itself.
 */
using static Pexa.Common.LocoStateMachine.Serialization.ActionMode;

namespace Pexa.Common.LocoStateMachine.Actions;

/// <summary>An action on the entity in a view slot, if that entity is of the right kind. As it is another entity, it
/// must be changed through the command buffer.</summary>
public interface ISlotAction<TSelf> : IActionHandlerWithPreset<TSelf, LocoStateMachineComponent, LocoViewSlot>
    where TSelf : ISlotAction<TSelf>
{
    /// <summary>
    /// The structs below build it with nameof from an ActionMode member, so renaming the member
    /// changes this text too.
    /// </summary>
    static abstract string Name { get; }
    static abstract SlotType Kind { get; }
    /// <summary>
    /// Runs only after the slot was found and its kind matched, so an implementation needs no test
    /// of its own.
    /// </summary>
    static abstract void Execute(Entity target, CommandBuffer commands);

    static void IActionHandlerWithPreset<TSelf, LocoStateMachineComponent, LocoViewSlot>.Execute(
        ref LocoStateMachineComponent machine,
        in LocoViewSlot preset,
        in StateMachineContext context
    )
    {
        // The kind is tested second because the slot means something only when the helper has
        // returned true.
        if (
            SlotActionHelper.TryGetValidSlot(TSelf.Name, machine, preset, context, out var slot, out _)
            && slot.Is(TSelf.Kind)
        )
            TSelf.Execute(slot.Value, context.CommandBuffer);
    }
}

public struct DispenserEnableActionHandler : ISlotAction<DispenserEnableActionHandler>
{
    public static string Name => nameof(Slots_DispenserEnable);
    public static SlotType Kind => SlotType.Dispenser;

    public static void Execute(Entity target, CommandBuffer commands) =>
        commands.Create(new DispenserEnableRequest { IsEnabled = true, Entity = target });
}

public struct DispenserDisableActionHandler : ISlotAction<DispenserDisableActionHandler>
{
    public static string Name => nameof(Slots_DispenserDisable);
    public static SlotType Kind => SlotType.Dispenser;

    public static void Execute(Entity target, CommandBuffer commands) =>
        commands.Create(new DispenserEnableRequest { IsEnabled = false, Entity = target });
}

public struct MovingPlatformStartActionHandler : ISlotAction<MovingPlatformStartActionHandler>
{
    public static string Name => nameof(Slots_MovingPlatformStart);
    public static SlotType Kind => SlotType.MovingPlatform;

    /// <summary>
    /// Pause = false is what sets the platform going; the stop action sends the same request with
    /// true.
    /// </summary>
    public static void Execute(Entity target, CommandBuffer commands) =>
        commands.Create(new MovingPlatformPauseRequest { Target = target, Pause = false });
}

public struct MovingPlatformStopActionHandler : ISlotAction<MovingPlatformStopActionHandler>
{
    public static string Name => nameof(Slots_MovingPlatformStop);
    public static SlotType Kind => SlotType.MovingPlatform;

    public static void Execute(Entity target, CommandBuffer commands) =>
        commands.Create(new MovingPlatformPauseRequest { Target = target, Pause = true });
}

public struct ResetSlotHitMark : ISlotAction<ResetSlotHitMark>
{
    public static string Name => nameof(Slot_HitMark_Reset);
    public static SlotType Kind => SlotType.SpecialObject;

    /// <summary>
    /// Replaces the mark but keeps the component, so a later UpdateSlotHitMark can write to it.
    /// </summary>
    public static void Execute(Entity target, CommandBuffer commands) => commands.Set(target, new HitmarkSource());
}

/// <summary>Gives the credit for what an object does from now on to the player who hit the owner last.</summary>
public struct UpdateSlotHitMark
    : IActionHandlerWithPreset<UpdateSlotHitMark, HitmarkSource, LocoStateMachineComponent, LocoViewSlot>
{
    public static void Execute(
        ref HitmarkSource mark,
        ref LocoStateMachineComponent machine,
        in LocoViewSlot preset,
        in StateMachineContext context
    )
    {
        const string Name = nameof(Slot_HitMark_Update);
        // These checks mirror those in ISlotAction, so a change to one of them probably belongs in
        // both places.
        if (
            SlotActionHelper.TryGetValidSlot(Name, machine, preset, context, out var slot, out _)
            && slot.Is(SlotType.SpecialObject)
        )
            context.CommandBuffer.Set(slot.Value, mark);
    }
}
