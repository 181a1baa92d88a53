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

/// <summary>Logger with three levels of messages.</summary>
public interface ILog
{
    void Log(string text);
    void LogWarning(string text);
    void LogError(string text);
}

/// <summary>Writes one log file in each run, named by a prefix and the time of its first line. The file gets an end
/// mark when the program quits. Older files with the prefix are deleted by number and age. No prefix may be the
/// beginning of another one.</summary>
public partial class KestroLogger(string prefix) : IKestroLogger
{
    public const string LOG_EXTENSION = ".log";

    readonly Lock _creating = new();
    ILogWriter? _writer;
    bool _useAsyncWriter,
        _autoFlush;

    /// <summary>Whether the file has got its end mark. A thread that logs at that very moment must not begin another
    /// one.</summary>
    volatile bool _isEnded;

    public volatile bool LogEnabled;
    public string? LogPath { get; private set; }
    public bool IsWriterExists => _writer != null;

    /// <summary>Number of files with the prefix that are kept when a new one starts; negative to keep all.</summary>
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

    /// <summary>Writer of the log file, which is created on first use.</summary>
    public ILogWriter Writer
    {
        get
        {
            if (_writer is { } writer)
                return writer;
            lock (_creating)
                return _writer ?? (_isEnded ? new DumbLogWriter() : _writer = CreateWriter());
        }
    }

    /// <summary>Starts the logger. Logging is enabled unless <paramref name="logEnabled"/> is false.</summary>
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

    /// <summary>Flushes the file. A full disk is only reported through <see cref="FilesUtil.OnDiskFullError"/>; other
    /// exceptions are thrown.</summary>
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

    protected virtual void SetLogEnabled(bool value)
    {
        LogEnabled = value;
        _isEnded &= !value;
    }

    /// <summary>Writes the end mark and closes the file.</summary>
    public virtual void DisposeWriter()
    {
        if (_writer is not { } writer)
            return;
        _isEnded = true;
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
