using Engine.Hosting;
using Kestro.Libs.IO;
using Kestro.Utils;

namespace Kestro.Logs;

public interface IKestroLogger
{
    void FlushImmediately();
    void DeleteExcessLogs(int maxLogFiles);
    void DeleteOlderThan(int days);
    void DeleteOlderThan(int days, int minLogFilesAmount);
    void Clean();
    string GetLogDirectory();
    void DisposeWriter();
}

/// <summary>For loggers that know three kinds of messages.</summary>
public interface ILog
{
    void Log(string text);
    void LogWarning(string text);
    void LogError(string text);
}

/// <summary>One log file a run, named after a prefix and the time of its first line. It ends with a mark when the
/// program quits; older files of the prefix go by number and by age. No prefix may begin like another.</summary>
public partial class KestroLogger(string prefix) : IKestroLogger
{
    public const string LOG_EXTENSION = ".log";

    readonly Lock _creating = new();
    ILogWriter? _writer;
    bool _useAsyncWriter,
        _autoFlush;

    public volatile bool LogEnabled;
    public string? LogPath { get; private set; }
    public bool IsWriterExists => _writer != null;

    /// <summary>How many files of the prefix stay when a new one begins; negative for all.</summary>
    public int MaxLogFiles { get; set; } = -1;

    public bool UseAsyncWriter
    {
        get => _useAsyncWriter;
        set
        {
            _useAsyncWriter = value;
            if (_writer != null)
                _writer.UseAsync = value;
        }
    }

    public bool AutoFlush
    {
        get => _autoFlush;
        set
        {
            _autoFlush = value;
            if (_writer != null)
                _writer.AutoFlush = value;
        }
    }

    /// <summary>The file begins with the first use.</summary>
    public ILogWriter Writer
    {
        get
        {
            if (_writer is { } writer)
                return writer;
            lock (_creating)
                return _writer ??= CreateWriter();
        }
    }

    /// <summary>Logs unless told not to.</summary>
    public virtual void Init(IApplicationEventsHolder applicationEventsHolder, bool? logEnabled = null)
    {
        SetLogEnabled(logEnabled != false);
        if (LogEnabled)
            SwitchSubscriptions(applicationEventsHolder);
    }

    protected virtual void SwitchSubscriptions(IApplicationEventsHolder applicationEventsHolder)
    {
        applicationEventsHolder.OnApplicationQuitEvent -= DisposeWriter;
        if (LogEnabled)
            applicationEventsHolder.OnApplicationQuitEvent += DisposeWriter;
        else
            DisposeWriter();
    }

    protected virtual ILogWriter CreateWriter()
    {
        LogPath = GetLogFilePath(GetLogDirectory(), prefix, GetLogExtension());
        var writer = GetNewWriter();
        DeleteExcessLogs(MaxLogFiles);
        writer.AutoFlush = _useAsyncWriter || _autoFlush;
        return writer;
    }

    protected virtual ILogWriter GetNewWriter() => new KestroLogWriter(LogPath!, _useAsyncWriter);

    public virtual void FlushImmediately() { }

    /// <summary>A full disk is told to who listens for it; other errors reach the caller.</summary>
    protected void TryFlush(bool disposeAfterFlush)
    {
        if (_writer is not { } writer)
            return;
        try
        {
            writer.Flush();
        }
        catch (Exception error) when (FilesUtil.CheckAndThrowDiskFullError(error)) { }
        finally
        {
            if (disposeAfterFlush)
            {
                _writer = null;
                writer.Dispose();
            }
        }
    }

    protected virtual void SetLogEnabled(bool value) => LogEnabled = value;

    /// <summary>Ends the file.</summary>
    public virtual void DisposeWriter()
    {
        if (_writer is not { } writer)
            return;
        writer.Write("--END OF FILE--");
        TryFlush(true);
        SetLogEnabled(false);
    }

    public virtual void Clean() => DisposeWriter();

    public virtual string GetLogExtension() => LOG_EXTENSION;

    public virtual string GetLogDirectory() => LogPathUtils.LogPath;

    public static string GetLogFilePath(string logDir, string prefix, string logExt) =>
        GetLogFilePath(logDir, prefix, DateTimeUtils.currentTimeAsString, logExt);

    public static string GetLogFilePath(string logDir, string prefix, string postfix, string logExt) =>
        FilesUtil.CombineToPath(logDir, $"{prefix}_{postfix}{logExt}", true);
}
