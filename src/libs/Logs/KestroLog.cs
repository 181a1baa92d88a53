/*
 * Gathers lines in a shared StringBuilder and appends them to a file at each second tick. Init
 * sets the static options and creates the scene object whose callbacks drive the rest: OnEnabled
 * subscribes to the engine log and the tick, OnFrame renews the clock, and Write empties the
 * buffer. The static logging methods and the captured engine lines meet in PostMesage, which
 * filters by level and appends under LOCKER. Before Init and after Stop, messages are refused with
 * a warning in the engine log.
 */
using System.Globalization;
using System.Text;
using Engine.Hosting;
using Engine.Scenes;
using Kestro.Libs.IO;
using Kestro.Routines;
using Kestro.Threading;
using Kestro.Utils;

namespace Kestro.Logs;

/// <summary>Common log file. It collects lines from any thread and writes them once a second. Optionally it includes
/// the messages of the program's log.</summary>
public sealed class KestroLog : SceneBehaviour
{
    /// <summary>
    /// The order is the rank that PostMesage compares with the minimum level: a minimum of Error
    /// drops Log and Warning but keeps Exception and Assert. Moving a member changes what is
    /// filtered.
    /// </summary>
    public enum LogLevels
    {
        Log,
        Warning,
        Error,
        Exception,
        Assert,
    }

    static readonly Lock LOCKER = new();
    static StringBuilder _items = new();
    static KestroLog? _instance;
    /// <summary>
    /// Time of the last frame, not of the call, so lines logged within one frame share a time.
    /// </summary>
    static DateTime _now;
    static string _pathToLog = "",
        _fileName = "log";
    static bool _catchSystemLog,
        _dateInFileName = true,
        _timeInEachRecord = true;
    static volatile bool _stoped = true;
    static LogLevels _minimumLevel;

    readonly MainThreadInbox<LogLine> _captured = new(Capture);
    bool _writting;

    /// <summary>
    /// Built anew at each use, so with a date in the name the log moves to another file at
    /// midnight. Lines collected just before midnight but written after it land in the new day's
    /// file.
    /// </summary>
    public static string FileName =>
        _dateInFileName
            ? string.Create(CultureInfo.InvariantCulture, $"{_fileName} {_now:yyyy.MM.dd}.quorllog")
            : $"{_fileName}.quorllog";

    public static string Path => System.IO.Path.Combine(_pathToLog.Length > 0 ? _pathToLog : DataFolder.Path, FileName);

    /// <summary>Starts a log file. Lines collected so far are still written to the previous file.</summary>
    public static void Init(
        string pathToLog = "",
        string fileName = "",
        bool catchSystemLog = false,
        bool dateInFileName = true,
        bool timeInEachRecord = true,
        LogLevels minimumLevel = LogLevels.Log
    )
    {
        // Has to run before the options change, because Write takes Path from these static fields.
        _instance?.Write();
        _pathToLog = pathToLog.TrimEnd('/').TrimEnd('\\');
        _minimumLevel = minimumLevel;
        _timeInEachRecord = timeInEachRecord;
        _dateInFileName = dateInFileName;
        _catchSystemLog = catchSystemLog;
        // An empty name keeps the previous one, whereas an empty path goes back to the data
        // folder.
        if (fileName.Length > 0)
            _fileName = fileName;
        // Comes before Path is used, because for a new object it sets the time that the file name
        // may contain.
        CheckPersistance();
        _stoped = false;
        FilesUtil.AppendFileText(Path, "", false);
    }

    public static void Log(object? message, string? stacktrace = null) =>
        PostMesage(LogLevels.Log, message, stacktrace);

    public static void Warning(object? message, string? stacktrace = null) =>
        PostMesage(LogLevels.Warning, message, stacktrace);

    public static void Error(object? message, string? stacktrace = null) =>
        PostMesage(LogLevels.Error, message, stacktrace);

    public static void Exception(object? message, string? stacktrace = null) =>
        PostMesage(LogLevels.Exception, message, stacktrace);

    public static void Exception(Exception exception) =>
        PostMesage(LogLevels.Exception, exception.Message, exception.StackTrace);

    public static void Assert(object? message, string? stacktrace = null) =>
        PostMesage(LogLevels.Assert, message, stacktrace);

    public static void Stop()
    {
        _instance?.Write();
        _stoped = true;
    }

    static void PostMesage(LogLevels level, object? message, string? stacktrace)
    {
        if (_stoped)
            Engine.Hosting.Log.Warning("you must init log system first!");
        else if (level >= _minimumLevel)
            lock (LOCKER)
                _items.Append(FormatMessage(level, message, stacktrace));
    }

    /// <summary>
    /// Gives "[Error] [14:05:09] text at: trace" plus a line break. Without times the level is left
    /// out too, and a null message becomes an empty text.
    /// </summary>
    static string FormatMessage(LogLevels level, object? message, string? stacktrace)
    {
        var text = string.IsNullOrEmpty(stacktrace) ? $"{message}" : $"{message} at: {stacktrace}";
        return _timeInEachRecord
            ? string.Create(CultureInfo.InvariantCulture, $"[{level}] [{_now:HH:mm:ss}] {text}\n")
            : text + "\n";
    }

    static void CheckPersistance()
    {
        if (_instance is { IsDestroyed: false })
            return;
        _now = DateTime.Now;
        _instance = StaticObjectsManager.AddObject<KestroLog>("_log", parented: false);
    }

    protected override void OnEnabled()
    {
        Engine.Hosting.Log.Written += _captured.Add;
        Routiner.AddSecondTick(Write);
    }

    protected override void OnDisabled()
    {
        Engine.Hosting.Log.Written -= _captured.Add;
        Routiner.RemoveSecondTick(Write);
    }

    protected override void OnFrame(in FrameTime time)
    {
        if (_timeInEachRecord || _dateInFileName)
            _now = DateTime.Now;
    }

    protected override void OnDestroyed()
    {
        // Stop writes through _instance, so the reference is cleared only afterwards; otherwise
        // the last lines would stay in the buffer.
        Stop();
        _instance = null;
    }

    static void Capture(LogLine line)
    {
        // The check of _stoped also prevents a loop: PostMesage would answer with a warning in the
        // engine log, which would be captured here again.
        if (!_catchSystemLog || _stoped)
            return;
        PostMesage(
            line.Level switch
            {
                LogLevel.Error => LogLevels.Error,
                LogLevel.Assert => LogLevels.Assert,
                LogLevel.Warning => LogLevels.Warning,
                LogLevel.Exception => LogLevels.Exception,
                _ => LogLevels.Log,
            },
            line.Message,
            line.StackTrace
        );
    }

    /// <summary>Writes the collected lines. If that fails they are dropped, so that they don't fill the
    /// memory.</summary>
    void Write()
    {
        if (_writting)
            return;
        _writting = true;
        string text;
        // Only the exchange of the buffer is locked. The file is written after the lock is
        // released, so threads that log don't wait for the disk.
        lock (LOCKER)
        {
            text = _items.ToString();
            _items = new();
        }
        try
        {
            if (text.Length > 0)
                FilesUtil.AppendFileText(Path, text, false);
        }
        catch (Exception error)
        {
            Engine.Hosting.Log.Info(error.Message);
        }
        _writting = false;
    }
}
