namespace Kestro.DevConsole;

public static class RuntimeMemoryInfo
{
    public static bool IsSupported => true;

    /// <summary>The working set in megabytes, as a worker thread read it last; 0 before it has.</summary>
    public static ulong GetRuntimeMemory() => (ulong)ProcessMemory.Megabytes;
}
