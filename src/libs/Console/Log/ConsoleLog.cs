using System.Text.RegularExpressions;

namespace Kestro.DevConsole;

public enum LogKind
{
    Info,
    Warning,
    Error,
}

/// <param name="Count">How many times the line was logged in a row.</param>
public sealed record LogEntry(LogKind Kind, string Message, string? StackTrace, DateTime Time, int Count = 1)
{
    public string FullText => string.IsNullOrEmpty(StackTrace) ? Message : $"{Message}\n\n{StackTrace}";
}

/// <summary>Keeps the newest lines of the program's log, from all threads. It outlives restarts of the game.</summary>
public sealed partial class ConsoleLog : IDisposable
{
    const int Capacity = 2000;

    readonly List<LogEntry> _entries = [];
    readonly Lock _lock = new();

    public ConsoleLog() => Log.Written += Add;

    /// <summary>Number that changes whenever the lines change.</summary>
    public int Version { get; private set; }

    public LogEntry[] Read()
    {
        lock (_lock)
            return [.. _entries];
    }

    /// <summary>Adds a line that is shown on the screen but written to no file. It is meant for secrets.</summary>
    public void ShowOnly(string message) => Add(new LogLine(LogLevel.Info, message, null, null));

    public void Clear()
    {
        lock (_lock)
        {
            _entries.Clear();
            Version++;
        }
    }

    public void Dispose() => Log.Written -= Add;

    void Add(LogLine line)
    {
        var entry = new LogEntry(KindOf(line.Level), Markup().Replace(line.Message, ""), line.StackTrace, DateTime.Now);
        lock (_lock)
        {
            if (_entries is [.., var last] && last.Kind == entry.Kind && last.Message == entry.Message)
                _entries[^1] = entry with { Count = last.Count + 1 };
            else
                _entries.Add(entry);
            if (_entries.Count > Capacity)
                _entries.RemoveAt(0);
            Version++;
        }
    }

    static LogKind KindOf(LogLevel level) =>
        level switch
        {
            LogLevel.Info => LogKind.Info,
            LogLevel.Warning => LogKind.Warning,
            _ => LogKind.Error,
        };

    [GeneratedRegex("</?(b|i|color|size)(=[^>]*)?>")]
    private static partial Regex Markup();
}
