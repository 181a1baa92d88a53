using System.Collections.Concurrent;

namespace Engine.Hosting;

/// <summary>A queue of work for the main thread. Each action runs at the start of a later frame, in order.</summary>
public sealed class MainThread
{
    readonly ConcurrentQueue<Action> queue = new();
    readonly Thread owner = Thread.CurrentThread;

    public bool IsCurrent => Thread.CurrentThread == owner;

    public void Post(Action action) => queue.Enqueue(action);

    /// <summary>Runs an action at once if called on the main thread, otherwise at the start of a later frame.</summary>
    public void Run(Action action)
    {
        if (IsCurrent)
            action();
        else
            Post(action);
    }

    internal void Drain()
    {
        for (var count = queue.Count; count > 0 && queue.TryDequeue(out var action); count--)
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                Log.Exception(error, "Work queued for the main thread failed.");
            }
        }
    }
}
