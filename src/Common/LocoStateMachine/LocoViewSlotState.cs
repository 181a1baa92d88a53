namespace Pexa.Common.LocoStateMachine;

/// <summary>Which view slots are enabled: bit i belongs to slot i, so a machine can switch at most 32.</summary>
[Sync]
public struct LocoViewSlotState : IComponent
{
    /// <summary>Bit set: the slot's entity is enabled and, if it is a collider, collides.</summary>
    [Sync]
    public int EnableState;

    [Sync]
    public int CollisionState;

    // The values that were last applied to the slots' entities.
    public int LastApplyEnableState;
    public int LastApplyCollisionState;

    public static LocoViewSlotState AllOn(int slots)
    {
        var all = slots >= LocoViewSlotStateExt.Size ? -1 : (1 << slots) - 1;
        return new LocoViewSlotState
        {
            EnableState = all,
            LastApplyEnableState = all,
            CollisionState = all,
            LastApplyCollisionState = all,
        };
    }
}

public static class LocoViewSlotStateExt
{
    public const int Size = 32;

    public static void SetEnableState(this ref LocoViewSlotState state, int index, bool on) =>
        Set(ref state.EnableState, index, on);

    public static bool GetEnableState(this in LocoViewSlotState state, int index) => Get(state.EnableState, index);

    // A collider collides exactly while its slot is enabled, so one bit is used for both.
    public static void SetCollisionState(this ref LocoViewSlotState state, int index, bool on) =>
        state.SetEnableState(index, on);

    public static bool GetCollisionState(this in LocoViewSlotState state, int index) => state.GetEnableState(index);

    public static void Set(ref int bits, int index, bool on)
    {
        if ((uint)index >= Size)
            return;
        if (on)
            bits |= 1 << index;
        else
            bits &= ~(1 << index);
    }

    public static bool Get(int bits, int index) => (uint)index < Size && (bits & 1 << index) != 0;
}
