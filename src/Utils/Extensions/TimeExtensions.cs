using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;

namespace Pexa.Utils.Extensions;

/// <summary>Ticks from seconds and back. A length that is baked uses the tick rate, one that is measured in play uses
/// the step; in single precision the two can differ by a tick, so each caller says which it means.</summary>
public static class TimeExtensions
{
    /// <summary>Ends what has no end: a tick that no match reaches.</summary>
    public static readonly NetworkTick InfiniteTick = new(1u << 30);

    /// <summary>Whole ticks in so many seconds, by the ticks of a second.</summary>
    public static int TicksByRate(float seconds, int tickRate) => (seconds * tickRate).TruncToInt();

    /// <summary>Whole ticks in so many seconds, by the length of one tick.</summary>
    public static int TicksByStep(float seconds, float deltaTime) => (seconds / deltaTime).TruncToInt();

    public static NetworkTick FromTickWithOffsetTicks(this in NetworkTick tick, uint offset) => tick.Add((int)offset);

    public static NetworkTick FromTickWithOffsetMilliseconds(
        this in NetworkTick tick,
        in WorldTime time,
        uint offset
    ) => tick.AddWhole(offset / time.Delta / 1000);

    public static NetworkTick FromTickWithOffsetSeconds(this in NetworkTick tick, in WorldTime time, float offset) =>
        tick.AddWhole(offset / time.Delta);

    /// <summary>How long ago a tick was, seen from a later one; (-1, -1) when it lies ahead or was never set.</summary>
    public static (int Ticks, float Seconds) TicksAndTimeSince(
        this NetworkTick time,
        NetworkTick older,
        float deltaTime
    )
    {
        if (!time.IsValid || time.IsNewerThan(older))
            return (-1, -1);
        var ticks = older.TicksSince(time);
        return (ticks, ticks * deltaTime);
    }

    /// <summary>Moves a tick by the whole part of a count, which may pass the range of int upwards.</summary>
    internal static NetworkTick AddWhole(this NetworkTick tick, float count) =>
        tick.Add(count is >= 2147483648f and < 4294967296f ? (int)(uint)count : count.TruncToInt());
}
