using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;

namespace Kestro.Threading;

/// <summary>Queue of work that other threads send to the main thread. The program calls <see cref="ExecuteTasks"/> once
/// a frame, which runs only one request, so that other threads can't delay a frame.</summary>
public sealed class KestroSynchronizationContext : SynchronizationContext
{
    const int MAX_WORKERS_PER_EXECUTE_CALL = 1;

    readonly ConcurrentQueue<WorkRequest> _asyncWorkQueue = new();

    /// <summary>The current queue; null before <see cref="Init"/>.</summary>
    public static KestroSynchronizationContext? instance { get; private set; }
    public static int mainThreadId { get; private set; }
    public static int mainThreadPriority { get; private set; }
    public static int defaultMainThreadPriority { get; private set; }

    /// <summary>Makes the calling thread the main thread. Requests in an earlier queue are dropped.</summary>
    public static void Init()
    {
        InitInternal();
        KestroThreadingUtil.platformTools.SetCurrentThreadName("PLENTH_MAIN_THREAD");
    }

    public static void InitInternal()
    {
        mainThreadId = Environment.CurrentManagedThreadId;
        mainThreadPriority = defaultMainThreadPriority = KestroThreadingUtil.platformTools.GetCurrentThreadPriority();
        instance = new KestroSynchronizationContext();
    }

    public static void SetMainThreadPriority(int priority)
    {
        if (Environment.CurrentManagedThreadId != mainThreadId)
            throw new InvalidOperationException("SetMainThreadPriority should be called on the main thread!");
        mainThreadPriority = priority;
        KestroThreadingUtil.platformTools.SetCurrentThreadPriority(priority);
    }

    public override void Post(SendOrPostCallback callback, object? state) =>
        _asyncWorkQueue.Enqueue(new WorkRequest(callback, state, null));

    /// <summary>Runs a callback on the main thread and waits for it. An exception of the callback is also thrown
    /// here.</summary>
    public override void Send(SendOrPostCallback callback, object? state)
    {
        if (Environment.CurrentManagedThreadId == mainThreadId)
        {
            callback(state);
            return;
        }
        using var sent = new Sent();
        _asyncWorkQueue.Enqueue(new WorkRequest(callback, state, sent));
        sent.Done.Wait();
        sent.Error?.Throw();
    }

    public void ExecuteTasks() => Execute();

    public void Execute()
    {
        for (var run = 0; run < MAX_WORKERS_PER_EXECUTE_CALL && _asyncWorkQueue.TryDequeue(out var request); run++)
            request.Invoke();
    }

    sealed class Sent : IDisposable
    {
        public readonly ManualResetEventSlim Done = new();
        public ExceptionDispatchInfo? Error;

        public void Dispose() => Done.Dispose();
    }

    readonly record struct WorkRequest(SendOrPostCallback Callback, object? State, Sent? Sender)
    {
        public void Invoke()
        {
            try
            {
                Callback(State);
            }
            catch (Exception error) when (Sender != null)
            {
                Sender.Error = ExceptionDispatchInfo.Capture(error);
                throw;
            }
            finally
            {
                Sender?.Done.Set();
            }
        }
    }
}
