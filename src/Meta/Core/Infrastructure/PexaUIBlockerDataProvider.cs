using Kestro.DataQueue;
using Kestro.UIBlocker;

namespace Pexa.Meta.Infrastructure;

/// <summary>The earlier one wins.</summary>
public enum UIBlockQueuePriority
{
    /// <summary>A sheet of an outside service, which the game waits for behind a block of its own.</summary>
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

/// <summary>Where all who must block the menus file their blocks: in the queue that is named like the priority.</summary>
public sealed class PexaUIBlockerDataProvider(IEnumerable<IDataQueuesHolder<UIBlockData>> holders)
    : UIBlockerDataProvider(holders),
        IUIBlockerDataQueue
{
    /// <summary>A queue for each priority.</summary>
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

/// <summary>Withdraws an item from whichever queue of a provider holds it.</summary>
public sealed class DataProviderDisposableGeneric<T>(IDefaultDataProvider<T> provider, T data)
    : DataQueueDisposableGeneric<T>(provider.Dequeue, data)
    where T : class;
