namespace Pexa.Platform;

/// <summary>How much is logged and how long it is kept.</summary>
public sealed class LogSettings
{
    /// <summary>Older files go at the start.</summary>
    public int LogsDaysMax = 5;

    /// <summary>So many files of the main log stay, however old.</summary>
    public int LogsAmountMin = 6;

    /// <summary>And no more than these.</summary>
    public int LogsMaxFiles = 8;
    public LoggersFlags Flags = new();
    public StackTraceTypes StackTraceLogTypes = new();

    /// <summary>Commands of the server that the log leaves out, and those that it keeps to one line.</summary>
    public string[] IgnoredCmdForLogging = [],
        SingleLineCmdLogging = [];

    public sealed class LoggersFlags
    {
        public bool editor = true,
            network = true;
    }

    /// <summary>Names of <see cref="Engine.Hosting.StackTraceMode"/>.</summary>
    public sealed class StackTraceTypes
    {
        public string Log = "None",
            Warning = "None",
            Error = "ScriptOnly",
            Assert = "ScriptOnly",
            Exception = "ScriptOnly";
    }
}
