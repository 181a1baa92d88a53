using System.Reactive.Disposables;

namespace Engine.Hosting;

public sealed partial class GameHost
{
    readonly AutoResetEvent outsideWorkEnded = new(false);
    int outsideWork;

    /// <summary>Something that takes real time is under way: a request, a download, a worker. A loop that runs frames faster than
    /// real time slows down meanwhile, so that the game's time-outs mean what they say.</summary>
    public bool HasOutsideWork => outsideWork > 0;

    /// <summary>Dispose the result, on any thread, when the work is over.</summary>
    public IDisposable BeginOutsideWork()
    {
        Interlocked.Increment(ref outsideWork);
        return Disposable.Create(() =>
        {
            Interlocked.Decrement(ref outsideWork);
            outsideWorkEnded.Set();
        });
    }

    /// <summary>Runs work on a worker thread, as outside work of this thread's host.</summary>
    public static Task<T> RunOutside<T>(Func<T> work)
    {
        var outside = Current?.BeginOutsideWork();
        return Task.Run(() =>
        {
            using (outside)
                return work();
        });
    }

    /// <summary>Sleeps until some outside work ends, at most that long.</summary>
    public void WaitForOutsideWork(TimeSpan limit) => outsideWorkEnded.WaitOne(limit);
}
