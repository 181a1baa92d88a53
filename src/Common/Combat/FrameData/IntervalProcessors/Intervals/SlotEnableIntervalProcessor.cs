namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

/// <summary>Enables a view slot during the interval: a weapon trail, a hand effect, or an extra collider.</summary>
public readonly struct SlotEnableIntervalProcessor : IIntervalProcessor<SlotEnableIntervalBlob>
{
    public static void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in SlotEnableIntervalBlob interval
    ) => Switch(context, character, interval, true);

    public static void OnEnd(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in SlotEnableIntervalBlob interval
    ) => Switch(context, character, interval, false);

    /// <summary>Disables all slots of the held item. The character's own slots stay as they are.</summary>
    public static void OnDeinitialize(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in SlotEnableIntervalBlob interval
    )
    {
        foreach (ref readonly var visual in character.ItemsVisuals)
            if (context.World.TryGet(visual.Entity, out ItemVisualRootHolderComponent holder))
                foreach (ref readonly var slot in context.World.TryBuffer<ViewLocoSlot>(holder.Root))
                    if (!slot.Value.IsNull)
                        context.Ecb.SetActive(slot.Value, false);
    }

    static void Switch(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        in SlotEnableIntervalBlob interval,
        bool on
    )
    {
        var world = context.World;
        if (interval.IsCharacterSlot)
        {
            if (character.LocoStateMachineComponent.TryGetViewSlotIndex(interval.SlotHash, out var own))
                Switch(context, world.TryBuffer<ViewLocoSlot>(character.Entity), own, on);
            return;
        }
        foreach (ref readonly var visual in character.ItemsVisuals)
            if (
                world.TryGet(visual.Entity, out ItemVisualRootHolderComponent holder)
                && world.TryGet(holder.Root, out ItemViewSlots slots)
                && slots.Blob.Map.TryGetValue(interval.SlotHash, out var index)
            )
                Switch(context, world.TryBuffer<ViewLocoSlot>(holder.Root), index, on);
    }

    /// <summary>Switches a slot on or off. A server only switches colliders, because everything else is only
    /// visible.</summary>
    static void Switch(in IntervalsExecutor.Context context, DynamicBuffer<ViewLocoSlot> slots, int index, bool on)
    {
        if ((uint)index >= (uint)slots.Length)
            return;
        ref readonly var slot = ref slots[index];
        if (
            !slot.Value.IsNull
            && ((slot.Type & SlotType.Collider) != 0 || context.WorldContext.ServerOrClient == ServerOrClient.Client)
        )
            context.Ecb.SetActive(slot.Value, on);
    }
}
