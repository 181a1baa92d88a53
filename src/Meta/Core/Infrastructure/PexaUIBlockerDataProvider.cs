using Kestro.DataQueue;
using Kestro.UIBlocker;

namespace Pexa.Meta.Infrastructure;

/// <summary>Order in which blocks of the menus apply. The first in this list takes precedence.</summary>
public enum UIBlockQueuePriority
{
    /// <summary>A window of an outside service, which is open while the game itself is blocked.</summary>
    Outside = -1,
    System,
    Network,
    PreloaderDialog,
    PreloaderFullScreenPopup,
    Preloader,
    ModuleAnimation,
    TutorialDialog,
    Dialog,
    FullscreenDialog,
    Default,
}

public interface IUIBlockerDataQueue : IDefaultDataProvider<UIBlockData>
{
    void Enqueue(UIBlockData data, UIBlockQueuePriority priority);
}

/// <summary>Holds the blocks that keep the player from using the menus. Each priority has a queue of the same
/// name.</summary>
public sealed class PexaUIBlockerDataProvider(IEnumerable<IDataQueuesHolder<UIBlockData>> holders)
    : UIBlockerDataProvider(holders),
        IUIBlockerDataQueue
{
    /// <summary>Creates a queue for each priority.</summary>
    public static IDataQueuesHolder<UIBlockData> NewQueues(int id = 0) =>
        new DataQueuesHolder<UIBlockData>(
            id,
            [
                .. Enum.GetValues<UIBlockQueuePriority>()
                    .Order()
                    .Select(priority => new DataQueue<UIBlockData>(priority.ToString())),
            ]
        );

    public void Enqueue(UIBlockData data, UIBlockQueuePriority priority)
    {
        if (Queues.FirstOrDefault(queue => queue.Name == priority.ToString()) is not { } found)
        {
            Log.Error($"There is no dialogs queue with priority {priority}");
            return;
        }
        found.Enqueue(data);
        Log.Info($"[UIBlocker] Enqueue block reason: {data.BlockReason}. Priority {priority}");
    }

    public override void Dequeue(UIBlockData data)
    {
        base.Dequeue(data);
        Log.Info($"[UIBlocker] Dequeue block reason: {data.BlockReason}");
    }
}

/// <summary>Removes an item from the provider's queues when it is disposed.</summary>
public sealed class DataProviderDisposableGeneric<T>(IDefaultDataProvider<T> provider, T data)
    : DataQueueDisposableGeneric<T>(provider.Dequeue, data)
    where T : class;
