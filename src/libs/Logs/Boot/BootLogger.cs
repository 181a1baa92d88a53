/*
 * Records how long each step of the program start takes and how much memory is in use afterwards.
 * Call runs a step, makes sure through Init that the machine description has been written, and
 * then adds one line for the step. The flag _initDone keeps that description from being repeated
 * until the log is switched off and on again. The static memory properties return megabytes as
 * text and also serve GetProfilingInfo, which builds a string without writing to the log.
 */
using System.Diagnostics;
using System.Globalization;
using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Logs;

public interface ITimerLogger
{
    void Write(string log);
}

public abstract class TimerLogger(string prefix) : KestroLogger(prefix), ITimerLogger
{
    public abstract void Write(string log);
}

/// <summary>Log of the program start: a description of the machine, then each step with its duration and the memory
/// usage after it.</summary>
public sealed class BootLogger : TimerLogger
{
    bool _initDone;

    public BootLogger()
        : base("BootLog") => UseAsyncWriter = true;

    public static string usedMemory => Megabytes(GC.GetTotalMemory(false));
    /// <summary>
    /// The runtime reports this size as of its latest garbage collection, so it lags behind
    /// usedMemory and is 0.0 before the first one.
    /// </summary>
    public static string heapMemory => Megabytes(GC.GetGCMemoryInfo().HeapSizeBytes);
    public static string allocatedMemory => Megabytes(Environment.WorkingSet);
    public static string reservedMemory => Megabytes(Process.GetCurrentProcess().PrivateMemorySize64);

    public override void Init(IApplicationEventsHolder applicationEventsHolder, bool? logEnabled = null)
    {
        base.Init(applicationEventsHolder, logEnabled);
        // Call comes through here for each step, so the flag has to stop all but the first
        // description.
        if (!LogEnabled || _initDone)
            return;
        Write(GetDeviceSystemInfo());
        FlushImmediately();
        _initDone = true;
    }

    protected override void SetLogEnabled(bool value)
    {
        // Compared before the base call, while LogEnabled still holds the old state. Setting true
        // on an enabled log therefore doesn't repeat the description.
        if (value && !LogEnabled)
            _initDone = false;
        base.SetLogEnabled(value);
    }

    public override void FlushImmediately() => TryFlush(false);

    /// <summary>Runs a step of the start and logs its duration.</summary>
    public void Call(Action action, string name, IApplicationEventsHolder applicationEventsHolder)
    {
        var watch = Stopwatch.StartNew();
        // The step runs even if the log is disabled. If it throws, the exception reaches the
        // caller and no line is written.
        action();
        if (!LogEnabled)
            return;
        Init(applicationEventsHolder, true);
        Writer.Write(
            string.Create(
                CultureInfo.InvariantCulture,
                $"[Time:{watch.Elapsed.TotalSeconds:0.0000} UsedMemory:{usedMemory}, "
            ) + $"HeapMemory:{heapMemory}, AllocatedMemory:{allocatedMemory}, ReservedTotal:{reservedMemory}] {name}\n"
        );
    }

    public override void Write(string log)
    {
        if (LogEnabled)
            Writer.WriteLine(log);
    }

    public static string GetDeviceSystemInfo() =>
        $"Device            : {Device.Name}\n"
        + $"Model             : {Device.Model}\n"
        + $"Type              : Desktop\n"
        + $"System            : {Device.System}\n"
        + $"ProcessorType     : {Device.ProcessorType}\n"
        + $"ProcessorCount    : {Device.ProcessorCount}\n"
        + $"Graphics memory   : {Device.Graphics.MemoryMB}\n"
        + $"System memory     : {Device.MemoryMB}\n";

    public static string GetProfilingInfo()
    {
        var heap = GC.GetGCMemoryInfo();
        // Without a running host the time is 0. TempAllocator shows the fragmented bytes of the
        // managed heap, and the unused reserve is the committed size minus the heap size.
        return $"Time:{GameHost.Current?.RealTime ?? 0}; ScriptHeapSize:{heapMemory}; ScriptUsedSize:{usedMemory}; "
            + $"TempAllocator:{Megabytes(heap.FragmentedBytes)}; TotalAllocatedMemory:{allocatedMemory}; TotalReservedMemory:{reservedMemory}; "
            + $"TotalUnusedReservedMemory:{Megabytes(heap.TotalCommittedBytes - heap.HeapSizeBytes)}; usedHeapSize:{usedMemory};";
    }

    /// <summary>
    /// Divides by 1024 twice, so 1572864 bytes give "1.5".
    /// </summary>
    static string Megabytes(long bytes) => (bytes / 1024.0 / 1024.0).ToString("0.0", CultureInfo.InvariantCulture);
}
