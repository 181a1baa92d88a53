namespace Kestro.Logs;

/// <summary>Writes to the program's log instead of a file.</summary>
public sealed class KestroSwitchLogWriter : ILogWriter
{
    public bool AutoFlush { get; set; }
    public bool UseAsync { get; set; }

    public void Flush() { }

    public void Write(string? text) => WriteLine(text);

    public void Dispose() { }

    public void WriteLine(string? text)
    {
        if (text != null)
            Engine.Hosting.Log.Info(text);
    }
}
