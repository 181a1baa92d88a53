namespace Pexa.Meta.PresentationModels;

/// <summary>Shows errors as message boxes, above the ordinary dialogs. Disposing it
/// removes the boxes that are still open.</summary>
public abstract class BaseErrorNotifier(IDialogDataQueue dialogsQueue) : IDisposable
{
    readonly List<DialogData> _currentDialogs = [];

    public void Dispose()
    {
        foreach (var dialog in _currentDialogs.ToArray())
            dialogsQueue.Dequeue(dialog);
    }

    /// <summary>Shows a message box for each subscription. The stream emits and completes when
    /// the player presses the box's button.</summary>
    /// <param name="showLeaveButton">True for an error that may come back each time the player confirms it.</param>
    protected IObservable<Unit> Notify(string titleAlias, ILabelModel message, bool showLeaveButton = true) =>
        Observable.Create<Unit>(observer =>
        {
            var ok = ButtonPresentationModel.OkButton;
            var buttons = new PoolableButtonsPresentationModel(ok);
            var dialog = new MessagePopupData(
                LabelModel.Alias(titleAlias),
                message,
                buttons,
                DialogsQueuePriority.Network,
                showHelpButton: true
            )
            {
                ShowLeaveButton = showLeaveButton,
            };
            buttons.AddTo(dialog);
            Disposable.Create(() => _currentDialogs.Remove(dialog)).AddTo(dialog);
            ok.OnClick.Subscribe(_ =>
                {
                    dialogsQueue.Dequeue(dialog);
                    observer.OnNext(Unit.Default);
                    observer.OnCompleted();
                })
                .AddTo(dialog);
            _currentDialogs.Add(dialog);
            dialogsQueue.Enqueue(dialog);
            return Disposable.Empty;
        });
}
