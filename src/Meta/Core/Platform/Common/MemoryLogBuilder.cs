namespace Pexa.Meta.Platform.Common;

public sealed class MemoryDeltaLogger
{
    long _last = -1;

    /// <summary>Returns by how many bytes the memory use has changed since the last call; -1 at the first
    /// call.</summary>
    public long MemorySinceLastCall()
    {
        var previous = _last;
        _last = GC.GetTotalMemory(false);
        return previous < 0 ? -1 : _last - previous;
    }
}

/// <summary>Describes the current use of memory, for the log of an expensive step.</summary>
public sealed class MemoryLogBuilder
{
    const double Megabyte = 1 << 20;

    readonly MemoryDeltaLogger _delta = new();

    public string BuildManaged()
    {
        var used = GC.GetTotalMemory(false) / Megabyte;
        var reserved = GC.GetGCMemoryInfo().TotalCommittedBytes / Megabyte;
        var change = _delta.MemorySinceLastCall() / Megabyte;
        return $"Memory {used:F2} MB / {reserved:F2} MB. Memory since last call {change:F2} MB. GC collection count {GC.CollectionCount(0)}";
    }
}
