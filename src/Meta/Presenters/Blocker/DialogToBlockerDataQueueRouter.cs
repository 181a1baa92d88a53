using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Blocker;

/// <summary>Maps the priority of a popup to that of the block which comes with it.</summary>
public interface IDialogToBlockerDataQueueRouter<in TPriority>
{
    /// <summary>Adds a mapping; disposing the result removes it.</summary>
    IDisposable MapDialogQueueToBlockerQueue(TPriority dialogsQueuePriority, UIBlockQueuePriority blockQueuePriority);

    UIBlockQueuePriority GetMappedQueue(TPriority dialogsQueuePriority);
}

public sealed class DialogToBlockerDataQueueRouter<TPriority>(UIBlockQueuePriority defaultQueue)
    : IDialogToBlockerDataQueueRouter<TPriority>
    where TPriority : notnull
{
    readonly Dictionary<TPriority, UIBlockQueuePriority> _queues = [];

    public IDisposable MapDialogQueueToBlockerQueue(
        TPriority dialogsQueuePriority,
        UIBlockQueuePriority blockQueuePriority
    )
    {
        _queues[dialogsQueuePriority] = blockQueuePriority;
        return Disposable.Create(() => _queues.Remove(dialogsQueuePriority));
    }

    public UIBlockQueuePriority GetMappedQueue(TPriority dialogsQueuePriority) =>
        _queues.GetValueOrDefault(dialogsQueuePriority, defaultQueue);
}
