/*
 * Turns engine log lines into analytics events. Log.Written feeds an inbox, whose callback
 * HandleLog checks the switches, fits message and stack trace into a common limit and chooses by
 * level. Errors, asserts and exceptions pass through AddLog, which applies the filters and the
 * memory of texts already seen; warnings go straight to Send, so repeated ones are sent again. The
 * subscriptions last from the constructor until Dispose.
 */
using Engine.Hosting;
using Kestro.Threading;
using Kestro.Utils;
using Newtonsoft.Json.Linq;

namespace Kestro.Logs;

/// <summary>Passes each different error of the log on to analytics once, limited in length. It stops when the program
/// quits.</summary>
public class LogHandler : IDisposable
{
    readonly IAnalyticsLogger _eventLogger;
    readonly IApplicationEventsHolder _applicationEventsHolder;
    readonly MainThreadInbox<LogLine> _inbox;
    readonly LogHasher _logHasher = new();
    readonly int _packageMaxSize,
        _maxStackTraceCount;
    Filters _filters = new();
    bool _isApplicationQuiting,
        _disableHandleLog,
        _handleLogWarnings;

    public LogHandler(
        IAnalyticsLogger eventLogger,
        IApplicationEventsHolder holder,
        int packageMaxSize,
        int maxStackTraceCount
    )
    {
        _eventLogger = eventLogger;
        _applicationEventsHolder = holder;
        _packageMaxSize = packageMaxSize;
        _maxStackTraceCount = maxStackTraceCount;
        _inbox = new(HandleLog);
        Log.Written += _inbox.Add;
        holder.OnApplicationQuitEvent += Quit;
    }

    public bool disableHandleLog
    {
        get => _disableHandleLog;
        set
        {
            if (_disableHandleLog == value)
                return;
            _disableHandleLog = value;
            Log.Info($"Analytics. Engine log handler state changed. Now enable [{!value}]");
        }
    }

    public bool handleLogWarnings
    {
        get => _handleLogWarnings;
        set
        {
            if (_handleLogWarnings == value)
                return;
            _handleLogWarnings = value;
            Log.Info($"Analytics. Engine log handler warnings state changed. Now enable [{value}]");
        }
    }

    public void SetFilters(Filters filters) => _filters = filters;

    protected virtual string GetEventNameByType(LogLevel type) => type == LogLevel.Info ? "Log" : type.ToString();

    void Quit() => _isApplicationQuiting = true;

    void HandleLog(LogLine line)
    {
        if (_disableHandleLog || _isApplicationQuiting)
            return;
        // The stack trace gets the room that the message leaves. With a limit of 100, a message of
        // 120 characters leaves none, so the trace is empty and the message is cut to the limit. A
        // warning is sent without its trace and may use the full limit.
        var trace = Trim(line.StackTrace ?? "", line.Message.Length);
        var message = line.Message.Truncate(
            Math.Max(0, _packageMaxSize - (line.Level == LogLevel.Warning ? 0 : trace.Length))
        )!;
        if (line.Level is LogLevel.Error)
            AddLog(LogLevel.Error, message, trace);
        else if (line.Level is LogLevel.Assert or LogLevel.Exception)
            AddLog(LogLevel.Exception, message, trace);
        else if (line.Level is LogLevel.Warning && _handleLogWarnings)
            Send("WARNING", new JObject { ["msg"] = message });
    }

    void AddLog(LogLevel type, string message, string trace)
    {
        // The filters come first, so a filtered text is not remembered and can still be reported
        // after SetFilters. Texts are compared in their shortened form: errors that differ only in
        // the part cut off count as one.
        if (_filters.Filtered(type, message) || !_logHasher.Add(message, trace))
            return;
        Send(GetEventNameByType(type), new JObject { ["msg"] = message, ["trc"] = trace });
    }

    /// <summary>Sends an event. Exceptions are caught, so that they don't reach the code that has logged the
    /// error.</summary>
    void Send(string name, JObject data)
    {
        try
        {
            _eventLogger.AddLoggerEvent(name, data, false);
        }
        catch (Exception error)
        {
            // Info is a level that HandleLog doesn't forward, so a failed report can't cause
            // another one.
            Log.Once(LogLevel.Info, $"An error could not be reported: {error.Message}");
        }
    }

    /// <summary>Returns as many complete lines of the stack trace as fit next to the message.</summary>
    string Trim(string trace, int messageLength)
    {
        // Running total, a long so that adding can't overflow. With a limit of 100 and a message
        // of 70, trace lines of 20 and 15 give 90 and 105: the first is kept, and the search ends
        // there even if a later line is shorter.
        var length = (long)messageLength;
        return string.Join(
            '\n',
            trace.Split('\n').Take(_maxStackTraceCount).TakeWhile(line => (length += line.Length) <= _packageMaxSize)
        );
    }

    public virtual void Dispose()
    {
        Log.Written -= _inbox.Add;
        _applicationEventsHolder.OnApplicationQuitEvent -= Quit;
        GC.SuppressFinalize(this);
    }
}
