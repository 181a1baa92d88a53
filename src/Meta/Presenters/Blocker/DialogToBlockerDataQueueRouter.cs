using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Blocker;

/// <summary>Says how much weight the block of a popup has, by the popup's priority.</summary>
public interface IDialogToBlockerDataQueueRouter<in TPriority>
{
    /// <summary>Disposing the result undoes it.</summary>
    IDisposable MapDialogQueueToBlockerQueue(TPriority dialogsQueuePriority, UIBlockQueuePriority blockQueuePriority);

    UIBlockQueuePriority GetMappedQueue(TPriority dialogsQueuePriority);
}

public sealed class DialogToBlockerDataQueueRouter<TPriority>(UIBlockQueuePriority defaultQueue)
    : IDialogToBlockerDataQueueRouter<TPriority>
    where TPriority : notnull
{
    readonly Dictionary<TPriority, UIBlockQueuePriority> _routTable = [];

    public IDisposable MapDialogQueueToBlockerQueue(
        TPriority dialogsQueuePriority,
        UIBlockQueuePriority blockQueuePriority
    )
    {
        _routTable[dialogsQueuePriority] = blockQueuePriority;
        return Disposable.Create(() => _routTable.Remove(dialogsQueuePriority));
    }

    public UIBlockQueuePriority GetMappedQueue(TPriority dialogsQueuePriority) =>
        _routTable.GetValueOrDefault(dialogsQueuePriority, defaultQueue);
}
