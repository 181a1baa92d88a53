using Engine.Hosting;

namespace Pexa.App;

/// <summary>An exception in the log fails a run that nobody watches, unless its journey has provoked it on purpose.</summary>
static class ExpectedExceptions
{
    static int _met;

    public static bool AreAll => Log.ExceptionCount <= _met;

    /// <summary>Excuses the next one that has this text in its message.</summary>
    public static void Add(string text)
    {
        Log.Written += Look;

        void Look(LogLine line)
        {
            if (line.Level != LogLevel.Exception || !line.Message.Contains(text, StringComparison.Ordinal))
                return;
            Log.Written -= Look;
            Interlocked.Increment(ref _met);
        }
    }
}
