/*
 * Ties the capture of a system log to the life of the logger's writer: creating the writer starts
 * it and disposing of the writer stops it. Subclasses supply the capture through StartSaving and
 * StopSaving, which are empty here.
 */
using Engine.Hosting;
using Kestro.Utils;

namespace Kestro.Logs;

public interface INativeLogger
{
    void Init(IApplicationEventsHolder applicationEventsHolder, bool? logEnabled, string[]? settingsNativeLogsParams);
}

/// <summary>Saves the system's own log on platforms that need it. On desktop systems it does nothing.</summary>
public class NativeLogger() : KestroLogger("NativeLog"), INativeLogger
{
    string[]? _args;

    public void Init(
        IApplicationEventsHolder applicationEventsHolder,
        bool? logEnabled,
        string[]? settingsNativeLogsParams
    )
    {
        Init(applicationEventsHolder, logEnabled);
        // CreateWriter reads these arguments, so they must be stored before the writer is created.
        _args = settingsNativeLogsParams;
        Writer.Flush();
    }

    protected override ILogWriter CreateWriter()
    {
        if (LogEnabled && _args is { Length: > 0 })
            StartSaving(_args);
        else if (LogEnabled)
            Log.Error("Logcat enabled but args are empty");
        // The capture doesn't go through this writer, so the same kind is returned whether or not
        // it was started.
        return new DumbLogWriter();
    }

    public override void DisposeWriter()
    {
        base.DisposeWriter();
        StopSaving();
    }

    protected virtual void StartSaving(string[] args) { }

    /// <summary>
    /// Runs at each disposal, even if StartSaving was not called, so an override must cope with
    /// that.
    /// </summary>
    protected virtual void StopSaving() { }
}
