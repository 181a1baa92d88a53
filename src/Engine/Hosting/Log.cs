using System.Collections.Concurrent;
using System.Text.RegularExpressions;

namespace Engine.Hosting;

public enum LogLevel
{
    Error,
    Assert,
    Warning,
    Info,
    Exception,
}

/// <summary>Whether lines that are logged without a stack trace get one.</summary>
public enum StackTraceMode
{
    None,
    ScriptOnly,
    Full,
}

public readonly record struct LogLine(LogLevel Level, string Message, string? StackTrace, object? Context);

/// <summary>The log of the whole program. It can be used from any thread. Markup in messages is kept, except on the
/// console.</summary>
public static partial class Log
{
    static readonly ConcurrentDictionary<string, byte> LoggedOnce = new();
    static readonly ConcurrentDictionary<string, long> Counts = new();
    static readonly StackTraceMode[] Traces = new StackTraceMode[5];
    static int exceptionCount;

    /// <summary>Raised for each line, on the thread that wrote it.</summary>
    public static event Action<LogLine>? Written;

    /// <summary>When true, lines of the level Info are not printed to the console. <see cref="Written"/> still gets
    /// all.</summary>
    public static bool Quiet { get; set; }

    /// <summary>When true, nothing is printed to the console.</summary>
    public static bool Silent { get; set; }

    /// <summary>Number of exceptions that were logged since the program started.</summary>
    public static int ExceptionCount => exceptionCount;

    public static StackTraceMode GetStackTrace(LogLevel level) => Traces[(int)level];

    public static void SetStackTrace(LogLevel level, StackTraceMode mode) => Traces[(int)level] = mode;

    public static void Info(string message, object? context = null) => Write(LogLevel.Info, message, null, context);

    public static void Warning(string message, object? context = null) =>
        Write(LogLevel.Warning, message, null, context);

    public static void Error(string message, object? context = null) => Write(LogLevel.Error, message, null, context);

    public static void Exception(Exception error, string? message = null) =>
        Write(
            LogLevel.Exception,
            message == null ? error.Message : $"{message} {error.GetType().Name}: {error.Message}",
            error.StackTrace,
            null
        );

    /// <summary>Logs a message only the first time, for problems that would otherwise be logged in every
    /// tick.</summary>
    public static void Once(LogLevel level, string message)
    {
        if (LoggedOnce.TryAdd(message, 0))
            Write(level, message, null, null);
    }

    /// <summary>Counts a kind of problem, and logs it only the first time, the tenth, the hundredth and so on. For
    /// problems that strangers can cause as often as they like.</summary>
    /// <param name="kind">It is kept for ever, so it must not contain anything that strangers choose.</param>
    /// <param name="example">What happened this time.</param>
    public static void Counted(LogLevel level, string kind, string example = "")
    {
        var count = Counts.AddOrUpdate(kind, 1, static (_, before) => before + 1);
        var leading = count;
        while (leading % 10 == 0)
            leading /= 10;
        if (leading == 1)
            Write(level, $"{kind}{(count == 1 ? "" : $" ({count} times so far)")}{example}", null, null);
    }

    public static void Write(LogLevel level, string message, string? stackTrace, object? context)
    {
        if (stackTrace == null && Traces[(int)level] != StackTraceMode.None)
            stackTrace = Environment.StackTrace;
        if (level == LogLevel.Exception)
            Interlocked.Increment(ref exceptionCount);
        Written?.Invoke(new LogLine(level, message, stackTrace, context));
        if (Silent || (level == LogLevel.Info && Quiet))
            return;
        var writer = level == LogLevel.Info ? Console.Out : Console.Error;
        message = Markup().Replace(message, "");
        writer.WriteLine(level == LogLevel.Info ? message : $"{level}: {message}");
        if (level == LogLevel.Exception && stackTrace != null)
            writer.WriteLine(stackTrace);
    }

    /// <summary>Finds the tags that colour lines in the game's own console.</summary>
    [GeneratedRegex("</?(b|i|color|size)(=[^>]*)?>")]
    private static partial Regex Markup();
}
