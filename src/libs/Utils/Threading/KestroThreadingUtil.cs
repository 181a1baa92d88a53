using Engine.Hosting;

namespace Kestro.Threading;

/// <summary>Runs work on background threads and on the main thread. Background threads get the lowest priority while
/// they work, so that they don't slow down the frames.</summary>
public static class KestroThreadingUtil
{
    const string BACKGROUND_THREAD_NAME = "KestroThreadingUtils.BackgroundThread";
    const int RUN_IN_BACKGROUND_ATTEMPTS_COUNT = 42;

    public static IKestroPlatformThreadingTools platformTools { get; } = new KestroStandaloneThreadingTools();

    public static bool IsMainThread() =>
        Environment.CurrentManagedThreadId == KestroSynchronizationContext.mainThreadId;

    public static void MakeThreadSleep(int milliseconds, bool excludeMainThread)
    {
        if (milliseconds >= 0 && !(excludeMainThread && IsMainThread()))
            Thread.Sleep(milliseconds);
    }

    /// <summary>Runs an action on a thread of the pool. Exceptions are logged.</summary>
    public static void RunInPoolBackgroundThread(Action? action) => RunInBackgroundInternal(action, 0);

    /// <summary>Runs an action on a thread of the pool. If the pool uses the main thread, the action is queued again,
    /// up to a limit.</summary>
    public static void RunInBackgroundInternal(Action? action, int attempt) =>
        ThreadPool.QueueUserWorkItem(_ =>
        {
            if (IsMainThread() && attempt < RUN_IN_BACKGROUND_ATTEMPTS_COUNT)
            {
                RunInBackgroundInternal(action, attempt + 1);
                return;
            }
            PrepareBackgroundThread(out var priority);
            try
            {
                action?.Invoke();
            }
            catch (Exception error)
            {
                Log.Error(
                    $"Exception in thread with id {Environment.CurrentManagedThreadId}: {error.Message}, Stacktrace: {error.StackTrace}"
                );
            }
            finally
            {
                FinalizeBackgroundThread(priority);
            }
        });

    /// <summary>Runs an action in the background, then a continuation on the main thread. The continuation is skipped
    /// if the action fails.</summary>
    public static void RunInBackgroundAndContinueInMainThread(
        Action? action,
        SendOrPostCallback continuation,
        string continuationName
    ) =>
        RunInPoolBackgroundThread(() =>
        {
            action?.Invoke();
            RunInMainThreadAsync(continuation, continuationName);
        });

    public static void ExecuteSequence(
        bool firstInOtherThread,
        Action? first,
        SendOrPostCallback continuation,
        string continuationName
    )
    {
        if (firstInOtherThread)
        {
            RunInBackgroundAndContinueInMainThread(first, continuation, continuationName);
            return;
        }
        first?.Invoke();
        continuation(null);
    }

    /// <summary>Runs actions in parallel and waits for all of them. A negative limit runs all at once. Exceptions are
    /// thrown together.</summary>
    public static void ExecuteInParallelTasks(int limit, params Action[] actions)
    {
        if (actions.Length == 0)
            return;
        using var slots = new SemaphoreSlim(limit < 0 ? actions.Length : limit, limit < 0 ? actions.Length : limit);
        Task.WaitAll([.. actions.Select(action => ExecuteTask(action, slots))]);
    }

    static Task ExecuteTask(Action action, SemaphoreSlim slots) =>
        Task.Run(async () =>
        {
            await slots.WaitAsync();
            try
            {
                action();
            }
            finally
            {
                slots.Release();
            }
        });

    public static void PrepareBackgroundThread(out int priority)
    {
        priority = KestroSynchronizationContext.mainThreadPriority;
        if (IsMainThread())
            return;
        Thread.CurrentThread.Name ??= BACKGROUND_THREAD_NAME;
        priority = platformTools.GetCurrentThreadPriority();
        platformTools.SetCurrentThreadPriority(platformTools.GetMinThreadPriority());
    }

    public static void FinalizeBackgroundThread(int priority)
    {
        if (!IsMainThread())
            platformTools.SetCurrentThreadPriority(priority);
    }

    public static void RunOnMainThreadAsSoonAsPossible(
        SendOrPostCallback callback,
        string profileName,
        object? state = null
    )
    {
        if (IsMainThread())
            callback(state);
        else
            RunInMainThreadAsync(callback, profileName, state);
    }

    /// <summary>Runs a callback on the main thread in a later frame. Like <see cref="RunInMainThreadSync"/>, it does
    /// nothing while there is no main thread yet.</summary>
    public static void RunInMainThreadAsync(SendOrPostCallback callback, string profileName, object? state = null) =>
        KestroSynchronizationContext.instance?.Post(callback, state);

    public static void RunInMainThreadSync(SendOrPostCallback callback, string profileName, object? state = null) =>
        KestroSynchronizationContext.instance?.Send(callback, state);
}
