namespace Pexa.Common.Player;

public static class CustomizationExtensions
{
    /// <summary>Finds the slot at an index. Returns false, and an empty slot, if there is none.</summary>
    public static bool TryGetWheelSlotData(this DynamicBuffer<WheelSlot> wheel, int index, out WheelSlot slot)
    {
        var known = (uint)index < (uint)wheel.Length;
        slot = known ? wheel[index] : default;
        return known;
    }

    /// <summary>Sets the slot at an index. If the wheel is too short, it grows.</summary>
    public static void Put(this DynamicBuffer<WheelSlot> wheel, int index, WheelSlot slot)
    {
        if (index >= wheel.Length)
            wheel.Resize(index + 1);
        wheel[index] = slot;
    }
}
