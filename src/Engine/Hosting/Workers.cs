namespace Engine.Hosting;

/// <summary>How many threads share one piece of work, such as making a mesh or the clips of a hero.</summary>
public static class Workers
{
    public static int MaxCount => Environment.ProcessorCount;

    public static int Count
    {
        get;
        set => field = Math.Clamp(value, 1, MaxCount);
    } = MaxCount;

    public static ParallelOptions Options => new() { MaxDegreeOfParallelism = Count };

    public static void Reset() => Count = MaxCount;
}
