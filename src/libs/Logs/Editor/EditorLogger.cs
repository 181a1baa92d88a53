/*
 * Collects the program's messages from any thread and writes them to the log on the main thread.
 * LogMessage receives them from Log.Written, drops the filtered ones and puts the rest into the
 * inbox; MainThreadLogMessage then formats each record and passes it to the writer. Init must
 * supply the filters and the time source before the base class sets up the log.
 * SwitchSubscriptions connects the logger to the messages while logging is enabled, and the end of
 * the application disconnects it.
 */
using System.Globalization;
using System.Text;
using Engine.Hosting;
using Kestro.Routines;
using Kestro.Threading;
using Kestro.Utils;

namespace Kestro.Logs;

public interface IEditorLogger
{
    void Init(
        IApplicationEventsHolder applicationEventsHolder,
        EditorLogger.GetServerTime? getCurrentServerDateTime,
        bool? logEnabled,
        Filters? logFilters
    );
}

/// <summary>Main log of a run. It writes every message of the program as a record with several lines, in the order in
/// which they reach the main thread.</summary>
public class EditorLogger : KestroLogger, IEditorLogger
{
    public delegate DateTime GetServerTime();

    const string LocalTime = "HH:mm:ss.ff",
        ServerTime = "dd.MM.yy HH:mm:ss.ff";

    readonly string _buildVersion;
    readonly MainThreadInbox<Message> _inbox;
    /// <summary>
    /// Read anew for each record, so a change shows from the next record on. While it is null, the
    /// field in the record is empty.
    /// </summary>
    public string? ConfigVersion;
    GetServerTime? _getServerTime;
    Filters _logFilters = new();
    bool _isFlushStarted,
        _needsFlush;

    public EditorLogger(string buildVersion)
        : base("EditorLog")
    {
        _buildVersion = buildVersion;
        _inbox = new(MainThreadLogMessage);
        UseAsyncWriter = true;
    }

    /// <summary>
    /// Time and thread are taken where the message is logged, because the main thread would see a
    /// later time and its own thread.
    /// </summary>
    readonly record struct Message(LogLine Line, string LocalTime, string Thread);

    /// <summary>Sets or removes the source of the server's time.</summary>
    public void SetServerTime(GetServerTime? serverTime) => _getServerTime = serverTime;

    public virtual void Init(
        IApplicationEventsHolder applicationEventsHolder,
        GetServerTime? getCurrentServerDateTime,
        bool? logEnabled,
        Filters? logFilters
    )
    {
        // Null filters mean that nothing is filtered, whereas a null time source in the next line
        // keeps the one set earlier.
        _logFilters = logFilters ?? new();
        _getServerTime = getCurrentServerDateTime ?? _getServerTime;
        Init(applicationEventsHolder, logEnabled);
    }

    protected override void SwitchSubscriptions(IApplicationEventsHolder applicationEventsHolder)
    {
        base.SwitchSubscriptions(applicationEventsHolder);
        // Unsubscribing first keeps a repeated call from adding the handler twice, which would
        // write each message twice. Removing an absent handler does nothing.
        StopListening();
        if (LogEnabled)
            Log.Written += LogMessage;
        applicationEventsHolder.OnApplicationQuitEvent -= StopListening;
        applicationEventsHolder.OnApplicationQuitEvent += StopListening;
    }

    void StopListening() => Log.Written -= LogMessage;

    void LogMessage(LogLine line)
    {
        // Filtering here keeps ignored messages out of the inbox.
        if (!LogEnabled || string.IsNullOrEmpty(line.Message) || _logFilters.Filtered(line.Level, line.Message))
            return;
        var thread = KestroThreadingUtil.IsMainThread()
            ? "main"
            : Environment.CurrentManagedThreadId.ToString(CultureInfo.InvariantCulture);
        _inbox.Add(new(line, DateTime.Now.ToString(LocalTime, CultureInfo.InvariantCulture), thread));
    }

    void MainThreadLogMessage(Message message)
    {
        // The log may have been disabled while the message was waiting.
        if (!LogEnabled)
            return;
        var (line, localTime, thread) = message;
        // Unlike the local time, this is the server's time when the record is written. Without a
        // source it reads "none".
        var serverTime = _getServerTime?.Invoke().ToString(ServerTime, CultureInfo.InvariantCulture) ?? "none";
        Writer.Write(
            new StringBuilder()
                .Append(
                    $"ENGINE-{NameOf(line.Level)} [CTime:{localTime}. SDateTime:{serverTime}] [ConfVer:{ConfigVersion}] [BuildVer:{_buildVersion}] "
                )
                .Append(
                    $"[Frame:{GameHost.Current?.FrameCount ?? 0}] [Thread:{thread}]\n[Message]\n{line.Message}\n[Stacktrace]\n{line.StackTrace}\n"
                )
        );
        FlushImmediately();
        _needsFlush = true;
    }

    /// <summary>
    /// Info becomes "LOG", so its record begins with "ENGINE-LOG"; an error begins with
    /// "ENGINE-ERROR".
    /// </summary>
    static string NameOf(LogLevel level) => level == LogLevel.Info ? "LOG" : level.ToString().ToUpperInvariant();

    public override void FlushImmediately()
    {
        if (!LogEnabled)
            return;
        // Lets the next FlushStart schedule a flush again.
        _isFlushStarted = false;
        if (!IsWriterExists || !_needsFlush)
            return;
        _needsFlush = false;
        TryFlush(false);
    }

    /// <summary>Flushes the log after a second.</summary>
    public void FlushStart()
    {
        // While a flush is pending, further calls add no other one, so several calls within the
        // second share it.
        if (!LogEnabled || _isFlushStarted)
            return;
        _isFlushStarted = true;
        Routiner.GoDelayed(FlushImmediately, 1);
    }

    public override void Clean()
    {
        base.Clean();
        // Later records show "none" as server time until a source is set again.
        _getServerTime = null;
    }
}
