using Engine.Hosting;
using Engine.Maths;

namespace Pexa.Utils.Random;

/// <summary>Whole numbers from a lower bound to an upper one, both included.</summary>
public readonly record struct RandomInterval(int Min, int Max)
{
    internal int Count => Max - Min + 1;
}

public static class RandomIntervalUtils
{
    /// <summary>One number out of all the intervals, each as likely as the next. The caller's generator stays where it
    /// is: the same generator picks the same place again.</summary>
    public static int GetRandomFromIntervals(XorShift random, ReadOnlySpan<RandomInterval> ranges)
    {
        var total = 0u;
        foreach (var range in ranges)
            total += (uint)range.Count;
        var place = (int)((ulong)total * random.State >> 32);
        foreach (var range in ranges)
        {
            if (place < range.Count)
                return range.Min + place;
            place -= range.Count;
        }
        Log.Error("Something is wrong with the random intervals");
        return ranges[0].Min;
    }
}
