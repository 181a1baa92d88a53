namespace Pexa.Platform;

/// <summary>Settings for what is logged and how long log files are kept.</summary>
public sealed class LogSettings
{
    /// <summary>Days after which log files are deleted at the next start.</summary>
    public int LogsDaysMax = 5;

    /// <summary>Number of files of the main log that are kept, however old they are.</summary>
    public int LogsAmountMin = 6;

    /// <summary>Largest number of files of the main log.</summary>
    public int LogsMaxFiles = 8;
    public LoggersFlags Flags = new();
    public StackTraceTypes StackTraceLogTypes = new();

    /// <summary>Server commands that aren't logged, and those that are logged in a single line.</summary>
    public string[] IgnoredCmdForLogging = [],
        SingleLineCmdLogging = [];

    public sealed class LoggersFlags
    {
        public bool editor = true,
            network = true;
    }

    /// <summary>Stack trace modes for each log level; values are names of
    /// <see cref="Engine.Hosting.StackTraceMode"/>.</summary>
    public sealed class StackTraceTypes
    {
        public string Log = "None",
            Warning = "None",
            Error = "ScriptOnly",
            Assert = "ScriptOnly",
            Exception = "ScriptOnly";
    }
}
