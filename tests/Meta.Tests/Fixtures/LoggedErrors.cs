using Engine.Hosting;

namespace Pexa.Meta.Tests;

/// <summary>The errors that this thread writes to the log until it is disposed.</summary>
sealed class LoggedErrors : IDisposable
{
    readonly int _thread = Environment.CurrentManagedThreadId;

    public LoggedErrors()
    {
        Log.Quiet = true;
        Log.Written += Note;
    }

    public List<string> Lines { get; } = [];

    public void Dispose() => Log.Written -= Note;

    void Note(LogLine line)
    {
        if (line.Level is LogLevel.Error or LogLevel.Exception && Environment.CurrentManagedThreadId == _thread)
            Lines.Add(line.Message);
    }
}
