using Kestro.DataQueue;

namespace Pexa.Meta.PresentationModels;

public interface IDialogDataQueue<in T>
{
    /// <summary>Adds a popup to its queue. Its view may be created before this method returns.</summary>
    void Enqueue(T data);

    /// <summary>Removes a popup from its queue. The popup is disposed even if it wasn't in the queue.</summary>
    void Dequeue(T data);
}

/// <summary>The queues for one kind of popup. The current popup is the first of the
/// most important queue that isn't empty.</summary>
public abstract class BaseDialogDataProvider<T>(IEnumerable<IDataQueuesHolder<T>> holders)
    : DefaultDataProvider<T>(holders),
        IDialogDataQueue<T>
    where T : BaseDialogData
{
    public void Enqueue(T data)
    {
        if (Queues.FirstOrDefault(queue => queue.Name == data.QueuePriority) is { } found)
            found.Enqueue(data);
        else
            Log.Error($"There is no dialogs queue with priority {data.QueuePriority}");
    }

    public override void Dequeue(T data)
    {
        base.Dequeue(data);
        data.Dispose();
    }
}

public sealed class DialogDataProvider(IEnumerable<IDataQueuesHolder<DialogData>> holders)
    : BaseDialogDataProvider<DialogData>(holders);

public sealed class FullScreenDialogDataProvider(IEnumerable<IDataQueuesHolder<FullScreenPopupData>> holders)
    : BaseDialogDataProvider<FullScreenPopupData>(holders);

public sealed class TutorialDialogDataProvider(IEnumerable<IDataQueuesHolder<TutorialDialogData>> holders)
    : BaseDialogDataProvider<TutorialDialogData>(holders);
