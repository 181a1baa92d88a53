/*
 * Triggers a synchronisation when a condition, such as a queue that has grown too long, reports
 * that the offline limit is reached. Conditions raise OnConditionTriggered, and the limiter then
 * runs SyncIfNeeded, which skips the sync if all is synced. The limiter owns the conditions added
 * to it and disposes them.
 */
namespace Kestro.Offline.Limiter;

public interface OfflineLimiterCondition : IDisposable
{
    event Action? OnConditionTriggered;
}

public sealed class QueueLimitCondition : OfflineLimiterCondition
{
    readonly int _maxQueueSize;
    readonly IOfflineQueueSize _queue;

    public QueueLimitCondition(int maxQueueSize, IOfflineQueueSize queue)
    {
        _maxQueueSize = maxQueueSize;
        _queue = queue;
        queue.QueueChanged += OnQueueChanged;
    }

    public event Action? OnConditionTriggered;

    void OnQueueChanged(int size)
    {
        // The limit itself is still allowed: with a limit of 50, size 50 does nothing, while 51
        // and each further change above it trigger.
        if (size > _maxQueueSize)
            OnConditionTriggered.InvokeSafe();
    }

    public void Dispose() => _queue.QueueChanged -= OnQueueChanged;
}

/// <summary>Requests a synchronisation with the server when the player has played offline for too long. In the dark
/// pocket it waits until the client leaves that.</summary>
public sealed class OfflinePlayLimiter(
    INetworkConnectionState connectionState,
    IDarkPocketState darkPocketState,
    IOfflineQueueSize queue,
    Action sync
) : IDisposable
{
    readonly List<OfflineLimiterCondition> _conditions = [];

    public void AddCondition(OfflineLimiterCondition condition)
    {
        condition.OnConditionTriggered += SyncIfNeeded;
        _conditions.Add(condition);
    }

    public bool IsSynced() => connectionState.IsNetworkEstablished() && queue.Size() == 0;

    public void Sync() => sync.InvokeSafe();

    public void SyncIfNeeded()
    {
        Log.Info("Sync Requested");
        // Removing the handler first keeps a single subscription, however often conditions trigger
        // inside the pocket.
        darkPocketState.Exited -= SyncIfNeeded;
        if (darkPocketState.IsInside)
        {
            Log.Info("Sync delayed");
            darkPocketState.Exited += SyncIfNeeded;
        }
        else if (!IsSynced())
            Sync();
    }

    public void Dispose()
    {
        darkPocketState.Exited -= SyncIfNeeded;
        foreach (var condition in _conditions)
            condition.Dispose();
        _conditions.Clear();
    }
}
