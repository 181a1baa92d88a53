using System.Reactive.Disposables;

namespace Engine.Hosting;

public sealed partial class GameHost
{
    readonly AutoResetEvent outsideWorkEnded = new(false);
    int outsideWork;

    /// <summary>True while something runs that takes real time, such as a request, a download or a worker. A loop that
    /// runs frames faster than real time slows down meanwhile, so that the game's time-outs keep their
    /// meaning.</summary>
    public bool HasOutsideWork => outsideWork > 0;

    /// <summary>Announces such work. Dispose the result, on any thread, when the work is done.</summary>
    public IDisposable BeginOutsideWork()
    {
        Interlocked.Increment(ref outsideWork);
        return Disposable.Create(() =>
        {
            Interlocked.Decrement(ref outsideWork);
            outsideWorkEnded.Set();
        });
    }

    /// <summary>Runs work on a worker thread, and announces it to the host of this thread.</summary>
    public static Task<T> RunOutside<T>(Func<T> work)
    {
        var outside = Current?.BeginOutsideWork();
        return Task.Run(() =>
        {
            using (outside)
                return work();
        });
    }

    /// <summary>Sleeps until some outside work ends, but no longer than the limit.</summary>
    public void WaitForOutsideWork(TimeSpan limit) => outsideWorkEnded.WaitOne(limit);
}
