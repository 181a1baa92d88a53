using System.Reactive.Threading.Tasks;
using Engine.Hosting;
using Engine.Reactive;

namespace Pexa.Matchmaking;

/// <summary>Creates tasks that complete on the main thread, so that code that awaits them continues there.</summary>
public static class MainThreadTasks
{
    public static Task Delay(int milliseconds, CancellationToken cancel = default) =>
        Streams.After(milliseconds / 1000f, unscaled: true).ToTask(cancel);

    public static Task<T> OnWorker<T>(Func<T> work)
    {
        var host = GameHost.Current!;
        var outside = host.BeginOutsideWork();
        var done = new TaskCompletionSource<T>();
        Task.Run(work)
            .ContinueWith(
                task =>
                {
                    using (outside)
                        host.MainThread.Post(() => done.SetFromTask(task));
                },
                TaskScheduler.Default
            );
        return done.Task;
    }

    /// <summary>Lets the task run without awaiting it. Its exceptions are logged.</summary>
    public static void Forget(this Task task) => task.ToObservable().Subscribe(_ => { }, error => Log.Exception(error));
}
