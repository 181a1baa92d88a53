using System.Diagnostics;
using System.Reflection;

namespace Pexa.Bench;

/// <summary>A measurement: a static method that takes a <see cref="Measure"/> and says what to compare.</summary>
[AttributeUsage(AttributeTargets.Method)]
sealed class RowAttribute : Attribute;

/// <summary>Runs each measurement often enough to tell how long one run takes, and prints the time beside its
/// limit.</summary>
sealed class Measure
{
    const int Samples = 15;
    static readonly TimeSpan SampleTime = TimeSpan.FromMilliseconds(12),
        WarmUp = TimeSpan.FromMilliseconds(300);

    public int Failed { get; private set; }

    /// <summary>Compares our code with another solution of the same task. Ours may take at most the given share of the
    /// other's time. <paramref name="runs"/> is how often each action does the task.</summary>
    public void Compare(string name, int runs, Action ours, string otherName, Action other, double limit)
    {
        var (count, otherCount) = (Repeats(ours), Repeats(other));
        Span<double> times = stackalloc double[Samples],
            otherTimes = stackalloc double[Samples];
        for (var i = 0; i < Samples; i++)
        {
            times[i] = Time(ours, count);
            otherTimes[i] = Time(other, otherCount);
        }
        var time = Quickest(times) / runs;
        var otherTime = Quickest(otherTimes) / runs;
        Print(
            name,
            Text(time),
            $"{otherName} {Text(otherTime)}",
            $"{time / otherTime:0.00} times as long, at most {limit:0.00}",
            time <= otherTime * limit
        );
    }

    /// <summary>Measures an action, which may take at most the given time. It must not allocate, unless it isn't done
    /// in every frame. What happens for the first time doesn't count, because most samples decide.</summary>
    /// <param name="runs">Runs in each sample, for an action that changes as it runs and must be measured over the same
    /// stretch each time.</param>
    public void Within(string name, Action action, TimeSpan limit, bool mayAllocate = false, int? runs = null)
    {
        var count = runs ?? Repeats(action);
        Span<double> times = stackalloc double[Samples];
        Span<long> used = stackalloc long[Samples];
        for (var i = 0; i < Samples; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            times[i] = Time(action, count);
            used[i] = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        used.Sort();
        var bytes = used[Samples / 2] / count;
        var time = Quickest(times);
        Print(
            name,
            Text(time),
            $"limit {Text(limit.TotalSeconds)}",
            $"{bytes} bytes allocated",
            time <= limit.TotalSeconds && (mayAllocate || bytes == 0)
        );
    }

    /// <summary>Reports a time that the row has measured itself.</summary>
    public void Took(string name, TimeSpan time, TimeSpan limit) =>
        Print(name, Text(time.TotalSeconds), $"limit {Text(limit.TotalSeconds)}", "", time <= limit);

    /// <summary>Fails if repeating an action makes the program hold more memory than after the first time, by more than
    /// the limit in bytes.</summary>
    public void Holds(string name, Action action, long limit)
    {
        action();
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var time = Time(action, 1);
        var more = GC.GetTotalMemory(forceFullCollection: true) - before;
        Print(name, Text(time), $"limit {limit} bytes", $"{more} bytes more held", more <= limit);
    }

    static int Repeats(Action action)
    {
        var (watch, count) = (Stopwatch.StartNew(), 0);
        while (watch.Elapsed < WarmUp || count < 2)
        {
            action();
            count++;
        }
        return Math.Max(1, (int)(count * (SampleTime / watch.Elapsed)));
    }

    static double Time(Action action, int count)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < count; i++)
            action();
        return Stopwatch.GetElapsedTime(start).TotalSeconds / count;
    }

    /// <summary>Returns the sample that was disturbed least by other programs.</summary>
    static double Quickest(Span<double> values)
    {
        values.Sort();
        return values[0];
    }

    static string Text(double seconds) =>
        seconds < 1e-6 ? $"{seconds * 1e9:0} ns"
        : seconds < 1e-3 ? $"{seconds * 1e6:0.00} µs"
        : $"{seconds * 1e3:0.00} ms";

    void Print(string name, string ours, string other, string note, bool good)
    {
        if (!good)
            Failed++;
        Console.WriteLine($"{(good ? "good" : "SLOW")}  {name, -52} {ours, 10}   {other, -26} {note}");
    }
}

static class Program
{
    static int Main(string[] names)
    {
        if (names is ["--finishes", .. var races])
            return BotFinishes.Run(races) ? 0 : 1;

        var measure = new Measure();
        var rows = typeof(Program)
            .Assembly.GetTypes()
            .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            .Where(method => method.GetCustomAttribute<RowAttribute>() != null)
            .Where(row =>
                names.Length == 0 || names.Any(name => NameOf(row).Contains(name, StringComparison.OrdinalIgnoreCase))
            )
            .OrderBy(row => row.DeclaringType!.Name)
            .ThenBy(row => row.MetadataToken)
            .ToArray();
        if (rows.Length == 0)
            Console.WriteLine("No row has such a name.");
        foreach (var row in rows)
            row.Invoke(null, [measure]);
        return rows.Length == 0 || measure.Failed > 0 ? 1 : 0;

        static string NameOf(MethodInfo row) => $"{row.DeclaringType!.Name}.{row.Name}";
    }
}
