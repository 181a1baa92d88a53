/*
 * Actions that switch a view slot or its collision on or off by setting a flag in the machine's
 * LocoViewSlotState. Two interfaces hold the whole Execute, and each struct adds little more than
 * the value to write. Nothing here touches the held entity, so the flag takes effect only when
 * other code reads the state.
 */
using static Pexa.Common.LocoStateMachine.Serialization.ActionMode;

namespace Pexa.Common.LocoStateMachine.Actions;

/// <summary>Records whether the entity in a view slot is to be enabled.</summary>
public interface ISlotSwitch<TSelf>
    : IActionHandlerWithPreset<TSelf, LocoStateMachineComponent, LocoViewSlotState, LocoViewSlot>
    where TSelf : ISlotSwitch<TSelf>
{
    static abstract string Name { get; }
    static abstract bool On { get; }

    static void IActionHandlerWithPreset<TSelf, LocoStateMachineComponent, LocoViewSlotState, LocoViewSlot>.Execute(
        ref LocoStateMachineComponent machine,
        ref LocoViewSlotState state,
        in LocoViewSlot preset,
        in StateMachineContext context
    )
    {
        // The flag is stored by slot index, so the slot itself is discarded. A slot that the
        // helper rejects keeps its earlier flag.
        if (SlotActionHelper.TryGetValidSlot(TSelf.Name, machine, preset, context, out _, out var index))
            state.SetEnableState(index, TSelf.On);
    }
}

public struct EnableViewEntityActionHandler : ISlotSwitch<EnableViewEntityActionHandler>
{
    public static string Name => nameof(Slots_EnableEntity);
    public static bool On => true;
}

public struct DisableViewEntityActionHandler : ISlotSwitch<DisableViewEntityActionHandler>
{
    public static string Name => nameof(Slots_DisableEntity);
    public static bool On => false;
}

/// <summary>Records whether the collider in a view slot is to collide. Slots of other kinds are ignored.</summary>
public interface ICollisionSwitch<TSelf>
    : IActionHandlerWithPreset<TSelf, LocoStateMachineComponent, LocoViewSlotState, LocoViewSlot>
    where TSelf : ICollisionSwitch<TSelf>
{
    static abstract bool On { get; }

    static void IActionHandlerWithPreset<TSelf, LocoStateMachineComponent, LocoViewSlotState, LocoViewSlot>.Execute(
        ref LocoStateMachineComponent machine,
        ref LocoViewSlotState state,
        in LocoViewSlot preset,
        in StateMachineContext context
    )
    {
        // Looks the index up directly, so there is no Name to supply as in ISlotSwitch. The length
        // test must come before the read of Slots: with 2 slots, index 2 ends here without a
        // change.
        if (
            machine.TryGetViewSlotIndex(preset.Hash, out var index)
            && index < context.Slots.Length
            && context.Slots[index].Is(SlotType.Collider)
        )
            state.SetCollisionState(index, TSelf.On);
    }
}

public struct EnableSlotCollisionEntityActionHandler : ICollisionSwitch<EnableSlotCollisionEntityActionHandler>
{
    public static bool On => true;
}

public struct DisableSlotCollisionEntityActionHandler : ICollisionSwitch<DisableSlotCollisionEntityActionHandler>
{
    public static bool On => false;
}
