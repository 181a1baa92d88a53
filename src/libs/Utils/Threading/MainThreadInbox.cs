using System.Collections.Concurrent;

namespace Kestro.Threading;

/// <summary>Passes items from any thread to the main thread, in order. However many items arrive, they need only one
/// request in the main thread's queue.</summary>
public sealed class MainThreadInbox<T>(Action<T> handle)
{
    readonly ConcurrentQueue<T> _items = new();
    int _isRequested;
    bool _isHandling;

    public void Add(T item)
    {
        _items.Enqueue(item);
        if (KestroThreadingUtil.IsMainThread())
            HandleAll();
        else if (KestroSynchronizationContext.instance is { } queue && Interlocked.Exchange(ref _isRequested, 1) == 0)
            queue.Post(_ => HandleAll(), null);
    }

    /// <summary>Handles all items. Items that are added meanwhile are handled afterwards.</summary>
    void HandleAll()
    {
        _isRequested = 0;
        if (_isHandling)
            return;
        _isHandling = true;
        try
        {
            while (_items.TryDequeue(out var item))
                handle(item);
        }
        finally
        {
            _isHandling = false;
        }
    }
}
