namespace Pexa.Common.LocoStateMachine.Actions;

public static class SlotActionHelper
{
    /// <summary>The view slot that an action names, if an entity is bound to it. A slot that the machine has but nobody
    /// bound is logged; one that the machine lacks is not.</summary>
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
