namespace Engine.Hosting;

/// <summary>The number of threads that share a piece of work, such as building a mesh or the clips of a hero.</summary>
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
