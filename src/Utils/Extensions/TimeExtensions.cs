using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;

namespace Pexa.Utils.Extensions;

/// <summary>Converts seconds to ticks and back. Lengths from content use the tick rate; lengths that are measured in
/// play use the step. Due to rounding the results can differ by a tick, so callers choose explicitly.</summary>
public static class TimeExtensions
{
    /// <summary>Tick for the end of something that never ends; no match reaches it.</summary>
    public static readonly NetworkTick InfiniteTick = new(1u << 30);

    /// <summary>Returns the number of whole ticks in a time, by the number of ticks in a second.</summary>
    public static int TicksByRate(float seconds, int tickRate) => (seconds * tickRate).TruncToInt();

    /// <summary>Returns the number of whole ticks in a time, by the length of a tick.</summary>
    public static int TicksByStep(float seconds, float deltaTime) => (seconds / deltaTime).TruncToInt();

    public static NetworkTick FromTickWithOffsetTicks(this in NetworkTick tick, uint offset) => tick.Add((int)offset);

    public static NetworkTick FromTickWithOffsetMilliseconds(
        this in NetworkTick tick,
        in WorldTime time,
        uint offset
    ) => tick.AddWhole(offset / time.Delta / 1000);

    public static NetworkTick FromTickWithOffsetSeconds(this in NetworkTick tick, in WorldTime time, float offset) =>
        tick.AddWhole(offset / time.Delta);

    /// <summary>Returns how much later the tick <paramref name="later"/> is than this one; (-1, -1) if it is earlier or
    /// either isn't set.</summary>
    public static (int Ticks, float Seconds) TicksAndTimeSince(
        this NetworkTick time,
        NetworkTick later,
        float deltaTime
    )
    {
        if (!time.IsValid || time.IsNewerThan(later))
            return (-1, -1);
        var ticks = later.TicksSince(time);
        return (ticks, ticks * deltaTime);
    }

    /// <summary>Adds the whole part of a number to a tick. The number may exceed the range of int.</summary>
    internal static NetworkTick AddWhole(this NetworkTick tick, float count) =>
        tick.Add(count is >= 2147483648f and < 4294967296f ? (int)(uint)count : count.TruncToInt());
}
