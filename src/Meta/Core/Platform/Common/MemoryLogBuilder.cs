namespace Pexa.Meta.Platform.Common;

public sealed class MemoryDeltaLogger
{
    long _last = -1;

    /// <summary>Bytes; -1 the first time.</summary>
    public long MemorySinceLastCall()
    {
        var before = _last;
        _last = GC.GetTotalMemory(false);
        return before < 0 ? -1 : _last - before;
    }
}

/// <summary>A line about memory, for the log of a step that may cost much.</summary>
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
