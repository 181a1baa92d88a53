/*
 * Applies the stack trace modes from the settings to the log levels one by one, so a mode that
 * can't be read is reported and leaves only its own level unchanged.
 */
using Engine.Hosting;

namespace Pexa.Platform;

/// <summary>Sets which log levels record a stack trace.</summary>
public sealed class StackTraceSetup(LogSettings settings)
{
    public void Initialize()
    {
        var types = settings.StackTraceLogTypes;
        Set(LogLevel.Info, "Log", types.Log);
        Set(LogLevel.Warning, "Warning", types.Warning);
        Set(LogLevel.Error, "Error", types.Error);
        Set(LogLevel.Assert, "Assert", types.Assert);
        Set(LogLevel.Exception, "Exception", types.Exception);
    }

    static void Set(LogLevel level, string type, string mode)
    {
        // TryParse also accepts numbers that match no mode, which IsDefined then rejects.
        if (Enum.TryParse<StackTraceMode>(mode, out var known) && Enum.IsDefined(known))
            Log.SetStackTrace(level, known);
        else
            Log.Error($"Can't parse log type stack trace: LogType:{type}, StackTraceLogType:{mode}");
    }
}
