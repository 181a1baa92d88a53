namespace Engine.Rendering;

/// <summary>Records how long frames took, in milliseconds. The latest ones are kept singly; all since
/// <see cref="Reset"/> are counted in steps of a tenth. It allocates no memory while it runs.</summary>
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

    /// <summary>Copies the latest times, the newest first; returns how many there were.</summary>
    public int Latest(Span<float> times)
    {
        var count = Math.Min(times.Length, Math.Min(Count, Kept));
        for (var i = 0; i < count; i++)
            times[i] = latest[(Count - 1 - i) % Kept];
        return count;
    }

    /// <summary>The time that this percentage of the frames did not exceed; 0 if there were no frames.</summary>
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
