/*
 * Keeps a text file of the errors that occur during a run. The constructor subscribes to
 * Log.Written; the inbox passes each message to HandleLog, which checks the switch, the filters
 * and the level. AddLog then skips known errors, starts the file again at the limit and appends an
 * entry built by GetLogItem. The entry counter is stored through the data saver, so numbering goes
 * on from the stored value. Dispose ends the subscription.
 */
using System.Reflection;
using Engine.Hosting;
using Kestro.Libs.IO;
using Kestro.Threading;
using Kestro.Utils;

namespace Kestro.Logs;

/// <summary>Writes each different error once to a separate file, which is started again when it has enough
/// entries.</summary>
public class ErrorLogSaver : IDisposable
{
    readonly LogHasher _logHasher = new();
    readonly IAnalyticsDataSaver _dataSaver;
    readonly MainThreadInbox<LogLine> _inbox;
    readonly int _errorLogItemsLimit;
    Filters _filters = new();
    bool _disableHandleLog;
    int _logItemCounter;

    public ErrorLogSaver(IAnalyticsDataSaver saver, int errorLogItemsLimit)
    {
        _dataSaver = saver;
        _errorLogItemsLimit = errorLogItemsLimit;
        _inbox = new(HandleLog);
        Log.Written += _inbox.Add;
    }

    public static string logPath => LogPathUtils.LogPath + "/errors.txt";

    public bool disableHandleLog
    {
        get => _disableHandleLog;
        set
        {
            if (_disableHandleLog == value)
                return;
            // The switch is checked when a message is handled, so one that is still waiting in the
            // inbox is dropped as well.
            _disableHandleLog = value;
            Log.Info($"Analytics. Error log saver state changed. Now enable [{!value}]");
        }
    }

    /// <summary>Number of the next entry.</summary>
    public int logItemCounter
    {
        // A value of 0 means not loaded yet. The stored number is then fetched once and raised to
        // at least 1.
        get => _logItemCounter > 0 ? _logItemCounter : _logItemCounter = Math.Max(1, _dataSaver.GetLogItemCounter());
        set
        {
            _logItemCounter = value;
            _dataSaver.SetLogItemCounter(value);
        }
    }

    /// <summary>
    /// Null keeps the present filters.
    /// </summary>
    public virtual void FillFilters(Filters? filters) => _filters = filters ?? _filters;

    void HandleLog(LogLine line)
    {
        // Filters see the original level, before assertions and exceptions are merged into one
        // type below.
        if (_disableHandleLog || _filters.Filtered(line.Level, line.Message))
            return;
        if (line.Level is LogLevel.Error)
            AddLog(LogLevel.Error, line.Message, line.StackTrace);
        else if (line.Level is LogLevel.Assert or LogLevel.Exception)
            AddLog(LogLevel.Exception, line.Message, line.StackTrace);
    }

    /// <summary>Adds an error to the file. If that fails, it is logged as a warning, because an error would be handled
    /// here again.</summary>
    protected virtual void AddLog(LogLevel type, string message, string? trace)
    {
        if (!_logHasher.Add(message, trace))
            return;
        try
        {
            // The counter is the number of the entry about to be written. With a limit of 3,
            // entries 1 to 3 are appended and the counter reaches 4; the next error sets it to 1
            // and deletes the file first.
            if (logItemCounter > _errorLogItemsLimit)
            {
                logItemCounter = 1;
                FilesUtil.DeleteFile(logPath);
            }
            FilesUtil.AppendFileText(logPath, GetLogItem(type.ToString(), message, trace).ToString(), false);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once(LogLevel.Warning, $"{logPath} can't be written: {error.Message}");
        }
    }

    protected virtual LogItem GetLogItem(string etype, string message, string? trace) =>
        new(
            new("number", $"{logItemCounter++}"),
            new("type", etype),
            new("message", message),
            new("trace", trace),
            new("client time", DateTimeUtils.currentTimeAsString),
            new("Build version", $"{Assembly.GetEntryAssembly()?.GetName().Version}")
        );

    public virtual void Dispose()
    {
        // Works although it names the method anew, because delegates with the same target and
        // method are equal.
        Log.Written -= _inbox.Add;
        GC.SuppressFinalize(this);
    }
}

public readonly record struct LogLineItem(string Key, string? Value)
{
    /// <summary>
    /// Key "client time" gives "CLIENT TIME: " and the value; a null value leaves the rest of the
    /// line empty.
    /// </summary>
    public override string ToString() => $"{Key.ToUpperInvariant()}: {Value}";
}

/// <summary>Entry of the file with a line for each value.</summary>
public sealed class LogItem(params IEnumerable<LogLineItem> lines)
{
    /// <summary>
    /// A copy of the given lines, so AddLines doesn't change the caller's collection.
    /// </summary>
    readonly List<LogLineItem> _lines = [.. lines];

    public void AddLines(IEnumerable<LogLineItem> more) => _lines.AddRange(more);

    public override string ToString() => string.Concat(_lines.Select(line => line + Environment.NewLine));
}
