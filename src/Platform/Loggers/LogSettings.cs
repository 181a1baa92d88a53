namespace Pexa.Platform;

/// <summary>How much is logged and how long it is kept.</summary>
public sealed class LogSettings
{
    /// <summary>Older files go at the start.</summary>
    public int LogsDaysMax = 7;

    /// <summary>So many files of the main log stay, however old.</summary>
    public int LogsAmountMin = 3;

    /// <summary>And no more than these.</summary>
    public int LogsMaxFiles = 20;
    public LogFlags Flags = new();
    public LogStackTraces StackTraceLogTypes = new();

    public sealed class LogFlags
    {
        public bool editor = true,
            network = true;
    }

    /// <summary>Names of <see cref="Engine.Hosting.StackTraceMode"/>.</summary>
    public sealed class LogStackTraces
    {
        public string Log = "None",
            Warning = "None",
            Error = "ScriptOnly",
            Assert = "ScriptOnly",
            Exception = "ScriptOnly";
    }
}
