namespace Pexa.Common.Player;

public static class CustomizationExtensions
{
    /// <summary>The slot at an index; false and an empty one when there is none.</summary>
    public static bool TryGetWheelSlotData(this DynamicBuffer<WheelSlot> wheel, int index, out WheelSlot slot)
    {
        var known = (uint)index < (uint)wheel.Length;
        slot = known ? wheel[index] : default;
        return known;
    }

    /// <summary>A wheel that is too short for that index grows.</summary>
    public static void Put(this DynamicBuffer<WheelSlot> wheel, int index, WheelSlot slot)
    {
        if (index >= wheel.Length)
            wheel.Resize(index + 1);
        wheel[index] = slot;
    }
}
