namespace Kestro.Logs;

/// <summary>Log writer that ignores all texts.</summary>
public sealed class DumbLogWriter : ILogWriter
{
    public bool AutoFlush { get; set; }
    public bool UseAsync { get; set; }

    public void Flush() { }

    public void Write(string? text) { }

    public void Dispose() { }
}
