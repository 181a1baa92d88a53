using Engine.Hosting;

namespace Pexa.App;

/// <summary>Counts the exceptions that a journey provokes on purpose. Any other exception in the log fails a run that
/// nobody watches.</summary>
static class ExpectedExceptions
{
    static int _excused;

    public static bool AreAll => Log.ExceptionCount <= _excused;

    /// <summary>Excuses the next exception whose message contains this text.</summary>
    public static void Add(string text)
    {
        Log.Written += Check;

        void Check(LogLine line)
        {
            if (line.Level != LogLevel.Exception || !line.Message.Contains(text, StringComparison.Ordinal))
                return;
            Log.Written -= Check;
            Interlocked.Increment(ref _excused);
        }
    }
}
