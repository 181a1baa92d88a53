using Kestro.DataQueue;

namespace Pexa.Meta.PresentationModels;

public interface IDialogDataQueue<in T>
{
    /// <summary>Its view may be there before this returns.</summary>
    void Enqueue(T data);

    /// <summary>Disposes it, whether it was queued or not.</summary>
    void Dequeue(T data);
}

/// <summary>The queues of one kind of popup. The head of the most important one that holds any is current.</summary>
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
