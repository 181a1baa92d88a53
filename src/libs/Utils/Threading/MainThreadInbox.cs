using System.Collections.Concurrent;

namespace Kestro.Threading;

/// <summary>Hands what any thread brings to the main thread, in order. However much comes, it takes one request of the
/// main thread's queue.</summary>
public sealed class MainThreadInbox<T>(Action<T> handle)
{
    readonly ConcurrentQueue<T> _waiting = new();
    int _asked;
    bool _isHandling;

    public void Add(T item)
    {
        _waiting.Enqueue(item);
        if (KestroThreadingUtil.IsMainThread())
            Empty();
        else if (KestroSynchronizationContext.instance is { } queue && Interlocked.Exchange(ref _asked, 1) == 0)
            queue.Post(_ => Empty(), null);
    }

    /// <summary>What comes while an item is handled waits for its turn.</summary>
    void Empty()
    {
        _asked = 0;
        if (_isHandling)
            return;
        _isHandling = true;
        try
        {
            while (_waiting.TryDequeue(out var item))
                handle(item);
        }
        finally
        {
            _isHandling = false;
        }
    }
}
