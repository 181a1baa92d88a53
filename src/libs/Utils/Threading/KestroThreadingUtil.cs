using Engine.Hosting;

namespace Kestro.Threading;

/// <summary>Work off the main thread and back onto it. Pool threads have the lowest priority while they work, so that
/// they don't compete with the picture.</summary>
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

    /// <summary>An error of the action is logged.</summary>
    public static void RunInPoolBackgroundThread(Action? action) => RunInBackgroundInternal(action, 0);

    /// <summary>A pool may hand the work to the main thread: it is queued again, so many times.</summary>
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

    /// <summary>The continuation is left out when the action fails.</summary>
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

    /// <summary>Returns when all have ended; a negative limit means all at once. Errors come back together.</summary>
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

    /// <summary>On a later frame. Dropped while there is no main thread yet, as is
    /// <see cref="RunInMainThreadSync"/>.</summary>
    public static void RunInMainThreadAsync(SendOrPostCallback callback, string profileName, object? state = null) =>
        KestroSynchronizationContext.instance?.Post(callback, state);

    public static void RunInMainThreadSync(SendOrPostCallback callback, string profileName, object? state = null) =>
        KestroSynchronizationContext.instance?.Send(callback, state);
}
