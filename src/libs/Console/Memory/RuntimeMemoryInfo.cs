namespace Kestro.DevConsole;

public static class RuntimeMemoryInfo
{
    public static bool IsSupported => true;

    /// <summary>Returns the working set in megabytes as a worker thread last read it, or 0 before the first
    /// reading.</summary>
    public static ulong GetRuntimeMemory() => (ulong)ProcessMemory.Megabytes;
}
