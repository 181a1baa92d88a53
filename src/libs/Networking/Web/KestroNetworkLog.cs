/*
 * Writes time-stamped lines about web requests through one shared logger instance, marking
 * warnings and errors with a prefix.
 */
using Kestro.Logs;

namespace Kestro.WebRequest;

/// <summary>Log file of all web requests.</summary>
public sealed class KestroNetworkLog : KestroLogger, ILog
{
    const int NETWORK_LOG_FILES_COUNT = 3;

    KestroNetworkLog()
        : base("NetworkLog")
    {
        UseAsyncWriter = true;
        MaxLogFiles = NETWORK_LOG_FILES_COUNT;
    }

    public static KestroNetworkLog Instance { get; } = new();

    public void Log(string text) => Write(text);

    public void LogWarning(string text) => Write($"Warning: {text}");

    public void LogError(string text) => Write($"Error: {text}");

    /// <summary>
    /// Keeps the writer open, so that logging can go on after the flush.
    /// </summary>
    public override void FlushImmediately() => TryFlush(disposeAfterFlush: false);

    void Write(string text)
    {
        // The invariant culture keeps the colons, which other cultures may replace.
        if (LogEnabled)
            Writer.WriteLine($"[CTime:{DateTime.Now.ToString("HH:mm:ss.ff", CultureInfo.InvariantCulture)}] {text}");
    }
}
