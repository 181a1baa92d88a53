namespace Pexa.Meta.PresentationModels;

/// <summary>One popup without its view. It is used once: queued, shown, closed, and disposed when it leaves its queue.</summary>
public abstract class BaseDialogData(string queuePriority, bool backgroundClose) : IDisposable
{
    readonly ReactiveEvent<Unit> _onChangeClickableChild = new();
    readonly ReactiveEvent<Unit> _onClose = new();
    readonly ReactiveEvent<Unit> _onShow = new();
    readonly CompositeDisposable _disposable = [];
    readonly List<int> _currencyToShow = [];

    public abstract string Type { get; }
    public abstract bool FullScreenPopup { get; }

    /// <summary>The name of its queue.</summary>
    public string QueuePriority => queuePriority;

    /// <summary>A click beside it closes it.</summary>
    public bool BackgroundClose => backgroundClose;
    public bool DisableCurrencyPanel { get; set; }
    public bool DisableOptions { get; set; }

    /// <summary>The currencies of its wallet.</summary>
    public IReadOnlyList<int> CurrencyToShow => _currencyToShow;

    /// <summary>Again each time that it comes back after a more important one.</summary>
    public IObservable<Unit> OnShow => _onShow;
    public IObservable<Unit> OnClose => _onClose;
    public IObservable<Unit> OnChangeClickableChildren => _onChangeClickableChild;

    public void AddCurrency(params int[] currency) => _currencyToShow.AddRange(currency);

    /// <summary>Asks the widget that shows it to dequeue it.</summary>
    public virtual void Close() => _onClose.Raise();

    /// <summary>For the widget, when it has made the view.</summary>
    public virtual void Show() => _onShow.Raise();

    /// <summary>For the view, when other things in it can be pressed than before.</summary>
    public void ChangeClickableChildren() => _onChangeClickableChild.Raise();

    public void AddToDisposable(IDisposable disposable) => _disposable.Add(disposable);

    public virtual void Dispose() => _disposable.Dispose();
}

/// <summary>A box over the menus.</summary>
public abstract class DialogData(
    DialogsQueuePriority priority = DialogsQueuePriority.Default,
    bool backgroundClose = false
) : BaseDialogData(priority.ToString(), backgroundClose)
{
    public DialogsQueuePriority DialogsQueuePriority => priority;
    public abstract DialogType DialogType { get; }
    public override string Type => DialogType.ToString();
    public override bool FullScreenPopup => false;
}

/// <summary>A window that covers the screen.</summary>
public abstract class FullScreenPopupData(FullScreenPopupQueuePriority priority = FullScreenPopupQueuePriority.Default)
    : BaseDialogData(priority.ToString(), backgroundClose: false)
{
    /// <summary>Says how it is drawn and what it blocks, which is the same in either queue.</summary>
    public FullScreenPopupQueuePriority DialogsQueuePriority => FullScreenPopupQueuePriority.Default;
    public abstract FullScreenDialogType DialogType { get; }
    public override string Type => DialogType.ToString();
    public override bool FullScreenPopup => true;
}

public static class DialogDataExtensions
{
    /// <summary>It ends with the dialog.</summary>
    public static T AddTo<T>(this T disposable, BaseDialogData dialogData)
        where T : IDisposable
    {
        ArgumentNullException.ThrowIfNull(disposable);
        ArgumentNullException.ThrowIfNull(dialogData);
        dialogData.AddToDisposable(disposable);
        return disposable;
    }
}
