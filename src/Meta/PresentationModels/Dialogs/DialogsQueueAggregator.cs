/*
 * Joins the queues of three kinds of popup into one entry point with one current popup. The
 * overloads of Enqueue and Dequeue pass a popup to the provider of its kind. CurrentItem follows
 * the providers only once Initialize has run; from then on, a change in any of them makes Topmost
 * choose anew.
 */
using Kestro.DataQueue;

namespace Pexa.Meta.PresentationModels;

/// <summary>Accepts all popups: modal dialogs, full-screen popups and tutorial dialogs. At most one of
/// each kind is on the screen at a time.</summary>
public interface IDialogDataQueue
{
    /// <summary>The modal dialog, else the full-screen popup, else the tutorial dialog.</summary>
    IReadOnlyReactiveProperty<BaseDialogData?> CurrentItem { get; }
    void Enqueue(DialogData data);
    void Enqueue(FullScreenPopupData data);
    void Enqueue(TutorialDialogData data);
    void Dequeue(DialogData data);
    void Dequeue(FullScreenPopupData data);
    void Dequeue(TutorialDialogData data);
}

public sealed class DialogsQueueAggregator(
    DialogDataProvider dialogs,
    FullScreenDialogDataProvider fullScreenPopups,
    TutorialDialogDataProvider tutorialDialogs
) : IDialogDataQueue, IInitializable, IDisposable
{
    readonly ReactiveProperty<BaseDialogData?> _currentItem = new();
    IDisposable? _subscription;

    public IReadOnlyReactiveProperty<BaseDialogData?> CurrentItem => _currentItem;

    /// <summary>
    /// The cast gives the operands a common type, which the ?? chain needs to compile.
    /// </summary>
    BaseDialogData? Topmost =>
        dialogs.CurrentItem.Value
        ?? fullScreenPopups.CurrentItem.Value
        ?? (BaseDialogData?)tutorialDialogs.CurrentItem.Value;

    /// <summary>
    /// The emitted value is ignored, since null from one provider only means that its own kind is
    /// empty: when a dialog closes over a full-screen popup, Topmost returns that popup.
    /// </summary>
    public void Initialize() =>
        _subscription = Observable
            .Merge<BaseDialogData?>(dialogs.CurrentItem, fullScreenPopups.CurrentItem, tutorialDialogs.CurrentItem)
            .Subscribe(_ => _currentItem.Value = Topmost);

    public void Enqueue(DialogData data) => dialogs.Enqueue(data);

    public void Enqueue(FullScreenPopupData data) => fullScreenPopups.Enqueue(data);

    public void Enqueue(TutorialDialogData data) => tutorialDialogs.Enqueue(data);

    public void Dequeue(DialogData data) => dialogs.Dequeue(data);

    public void Dequeue(FullScreenPopupData data) => fullScreenPopups.Dequeue(data);

    public void Dequeue(TutorialDialogData data) => tutorialDialogs.Dequeue(data);

    public void Dispose()
    {
        _currentItem.Dispose();
        _subscription?.Dispose();
    }
}
