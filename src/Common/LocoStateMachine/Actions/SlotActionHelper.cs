namespace Pexa.Common.LocoStateMachine.Actions;

public static class SlotActionHelper
{
    /// <summary>Finds the view slot that an action refers to. Returns false if the machine has no such slot, or if the
    /// slot has no entity; the latter is logged.</summary>
    public static bool TryGetValidSlot(
        string actionMode,
        in LocoStateMachineComponent sm,
        in LocoViewSlot preset,
        in StateMachineContext context,
        out ViewLocoSlot slot,
        out int index
    )
    {
        slot = default;
        if (!sm.TryGetViewSlotIndex(preset.Hash, out index))
            return false;
        if (index < context.Slots.Length)
            slot = context.Slots[index];
        if (!slot.Value.IsNull)
            return true;
        context.WorldContext.LogError($"{actionMode}: Entity not found for slot {preset.Name}({index})");
        return false;
    }
}
