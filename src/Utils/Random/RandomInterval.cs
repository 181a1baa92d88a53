using Engine.Hosting;
using Engine.Maths;

namespace Pexa.Utils.Random;

/// <summary>Range of whole numbers that includes both bounds.</summary>
public readonly record struct RandomInterval(int Min, int Max)
{
    internal int Count => Max - Min + 1;
}

public static class RandomIntervalUtils
{
    /// <summary>Returns a random number from all the intervals; each number is equally likely. The generator is passed
    /// by value and doesn't advance, so calling this again returns the same number.</summary>
    public static int GetRandomFromIntervals(XorShift random, ReadOnlySpan<RandomInterval> ranges)
    {
        var total = 0u;
        foreach (var range in ranges)
            total += (uint)range.Count;
        var offset = (int)((ulong)total * random.State >> 32);
        foreach (var range in ranges)
        {
            if (offset < range.Count)
                return range.Min + offset;
            offset -= range.Count;
        }
        Log.Error("Something is wrong with the random intervals");
        return ranges[0].Min;
    }
}
