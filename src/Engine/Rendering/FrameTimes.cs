namespace Engine.Rendering;

/// <summary>How long frames took, in milliseconds: the latest one by one, and all since <see cref="Reset"/> to a tenth. Allocates
/// nothing, however long it runs.</summary>
public sealed class FrameTimes
{
    const int Kept = 256,
        StepsAMillisecond = 10,
        LongestMilliseconds = 250;

    readonly float[] latest = new float[Kept];
    readonly int[] counts = new int[LongestMilliseconds * StepsAMillisecond + 1];

    public int Count { get; private set; }

    public void Add(float milliseconds)
    {
        latest[Count++ % Kept] = milliseconds;
        counts[(int)MathF.Round(Math.Clamp(milliseconds, 0, LongestMilliseconds) * StepsAMillisecond)]++;
    }

    /// <summary>The youngest first; returns how many there were.</summary>
    public int Latest(Span<float> into)
    {
        var count = Math.Min(into.Length, Math.Min(Count, Kept));
        for (var i = 0; i < count; i++)
            into[i] = latest[(Count - 1 - i) % Kept];
        return count;
    }

    /// <summary>The time that so many of a hundred frames kept within; 0 when there were none.</summary>
    public float Percentile(int percent)
    {
        var left = ((long)Count * percent + 99) / 100;
        for (var step = 0; step < counts.Length; step++)
            if ((left -= counts[step]) <= 0)
                return (float)step / StepsAMillisecond;
        return LongestMilliseconds;
    }

    public void Reset()
    {
        Count = 0;
        Array.Clear(counts);
    }
}
