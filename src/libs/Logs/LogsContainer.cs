/*
 * Keeps loggers by key and passes each collective call on to them one after another through
 * ForAll.
 */
namespace Kestro.Logs;

/// <summary>Collection of loggers by key, to call all of them at once.</summary>
public sealed class LogsContainer<TKey> : IDisposable
    where TKey : notnull
{
    readonly Dictionary<TKey, IKestroLogger> _loggers = [];

    /// <summary>
    /// A key that is already registered throws an exception.
    /// </summary>
    public void RegisterLogger(TKey key, IKestroLogger logger) => _loggers.Add(key, logger);

    /// <summary>
    /// Only forgets the logger; its file stays open. CleanLoggers does the reverse: it calls Clean
    /// but keeps the loggers registered.
    /// </summary>
    public void CleanLogger(TKey key) => _loggers.Remove(key);

    public IKestroLogger Get(TKey key) => _loggers[key];

    public void FlushImmediately() => ForAll(logger => logger.FlushImmediately());

    public void DeleteExcessLogs(int maxLogsFiles) => ForAll(logger => logger.DeleteExcessLogs(maxLogsFiles));

    public void DeleteOlderThan(int days) => ForAll(logger => logger.DeleteOlderThan(days));

    public void DeleteOlderThan(int days, int minAmount) => ForAll(logger => logger.DeleteOlderThan(days, minAmount));

    public void CleanLoggers() => ForAll(logger => logger.Clean());

    /// <summary>
    /// Deletes whole folders. KestroLogger returns the common log folder by default, so files of
    /// unregistered loggers go as well.
    /// </summary>
    public void RemoveAllLogs() => ForAll(logger => Libs.IO.FilesUtil.ForceDeleteDirectory(logger.GetLogDirectory()));

    public void Dispose() => ForAll(logger => logger.DisposeWriter());

    void ForAll(Action<IKestroLogger> action)
    {
        foreach (var logger in _loggers.Values)
            action(logger);
    }
}
