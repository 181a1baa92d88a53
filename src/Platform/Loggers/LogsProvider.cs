/*
 * Runs the main log and the separately switched loggers as one group, split over two containers
 * because the main log has clean-up limits of its own. Initialize must come first: until it has
 * filled the containers, the other calls reach no logger. Afterwards flushing, cleaning and
 * removal pass through ForBoth, and Dispose cleans the loggers and gives up the quit event.
 */
using System.Reactive.Disposables;
using Kestro.Logs;
using Kestro.Utils;

namespace Pexa.Platform;

public interface ILoggerFlusher
{
    void FlushImmediately();
}

public interface IPexaLogsContainer
{
    void CleanLoggers();
    void DisposeLoggers();
    void RemoveAllLogs();

    /// <summary>Adds the server's time to log records until the returned object is disposed.</summary>
    IDisposable UseServerTime(EditorLogger.GetServerTime clock);
}

/// <summary>Logger with its own switch in the settings, such as the network logger.</summary>
public readonly record struct SwitchedLogger(KestroLogger Logger, Func<LogSettings.LoggersFlags, bool> Enabled);

/// <summary>Owns the game's loggers: starts them as the settings say, deletes old files, and flushes them when the
/// player quits.</summary>
public sealed class LogsProvider(
    PexaEditorLogger editorLogger,
    IReadOnlyList<SwitchedLogger> others,
    LogSettings settings,
    IApplicationEventsHolder applicationEventsHolder,
    EditorLogger.GetServerTime? serverTime = null,
    string? configVersion = null
) : ILoggerFlusher, IPexaLogsContainer, IDisposable
{
    readonly LogsContainer<string> _container = new(),
        _containerWithMinimumAmount = new();

    public void Initialize()
    {
        _containerWithMinimumAmount.RegisterLogger(editorLogger.ToString()!, editorLogger);
        foreach (var (logger, _) in others)
            _container.RegisterLogger(logger.ToString()!, logger);
        // Set before Init, so that records can carry the version from the start.
        if (configVersion != null)
            editorLogger.SetConfigVersion(configVersion);
        applicationEventsHolder.OnApplicationQuitEvent += FlushImmediately;
        editorLogger.Init(applicationEventsHolder, serverTime, settings.Flags.editor, null);
        // A logger that is switched off is still registered and initialised, with false.
        foreach (var (logger, enabled) in others)
            logger.Init(applicationEventsHolder, enabled(settings.Flags));
        DeleteOlderThan(settings.LogsDaysMax, settings.LogsAmountMin);
        _containerWithMinimumAmount.DeleteExcessLogs(settings.LogsMaxFiles);
    }

    public void FlushImmediately() => ForBoth(container => container.FlushImmediately());

    public void CleanLoggers() => ForBoth(container => container.CleanLoggers());

    public void DisposeLoggers() => ForBoth(container => container.Dispose());

    public void RemoveAllLogs() => ForBoth(container => container.RemoveAllLogs());

    public IDisposable UseServerTime(EditorLogger.GetServerTime clock)
    {
        editorLogger.SetServerTime(clock);
        // Restores the clock given to the constructor, which may be null, and not the one that was
        // active before this call.
        return Disposable.Create(() => editorLogger.SetServerTime(serverTime));
    }

    /// <summary>
    /// The minimum amount applies only to the main log; files of the other loggers are deleted by
    /// age alone.
    /// </summary>
    public void DeleteOlderThan(int days, int minAmount)
    {
        _container.DeleteOlderThan(days);
        _containerWithMinimumAmount.DeleteOlderThan(days, minAmount);
    }

    void ForBoth(Action<LogsContainer<string>> action)
    {
        action(_container);
        action(_containerWithMinimumAmount);
    }

    public void Dispose()
    {
        CleanLoggers();
        // Otherwise the event would keep this object alive and flush its loggers after they were
        // cleaned.
        applicationEventsHolder.OnApplicationQuitEvent -= FlushImmediately;
    }
}
