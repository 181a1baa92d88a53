namespace Pexa.Meta.PresentationModels;

/// <summary>The data of a popup, without its view. It is used once: queued, shown, closed,
/// and disposed when it leaves its queue.</summary>
public abstract class BaseDialogData(string queuePriority, bool backgroundClose) : IDisposable
{
    readonly ReactiveEvent<Unit> _onChangeClickableChild = new();
    readonly ReactiveEvent<Unit> _onClose = new();
    readonly ReactiveEvent<Unit> _onShow = new();
    readonly CompositeDisposable _disposable = [];
    readonly List<int> _currencyToShow = [];

    public abstract string Type { get; }
    public abstract bool FullScreenPopup { get; }

    /// <summary>Name of the popup's queue.</summary>
    public string QueuePriority => queuePriority;

    /// <summary>True if a click outside the popup closes it.</summary>
    public bool BackgroundClose => backgroundClose;
    public bool DisableCurrencyPanel { get; set; }

    /// <summary>Despite its name, true shows the wallet's button that opens the shop.</summary>
    public bool DisableOptions { get; set; }

    /// <summary>Currencies that the wallet shows together with the popup.</summary>
    public IReadOnlyList<int> CurrencyToShow => _currencyToShow;

    /// <summary>Emits whenever the popup is shown, including each time that it
    /// returns after a more important one.</summary>
    public IObservable<Unit> OnShow => _onShow;
    public IObservable<Unit> OnClose => _onClose;
    public IObservable<Unit> OnChangeClickableChildren => _onChangeClickableChild;

    public void AddCurrency(params int[] currency) => _currencyToShow.AddRange(currency);

    /// <summary>Asks the widget that shows the popup to remove it from its queue.</summary>
    public virtual void Close() => _onClose.Raise();

    /// <summary>The widget calls this when it has created the view.</summary>
    public virtual void Show() => _onShow.Raise();

    /// <summary>The view calls this when the set of its clickable elements has changed.</summary>
    public void ChangeClickableChildren() => _onChangeClickableChild.Raise();

    public void AddToDisposable(IDisposable disposable) => _disposable.Add(disposable);

    public virtual void Dispose() => _disposable.Dispose();
}

/// <summary>A modal dialog over the menus.</summary>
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
    /// <summary>Decides how the popup is drawn and what it blocks. Neither depends on its
    /// queue, so this is always the default.</summary>
    public FullScreenPopupQueuePriority DialogsQueuePriority => FullScreenPopupQueuePriority.Default;
    public abstract FullScreenDialogType DialogType { get; }
    public override string Type => DialogType.ToString();
    public override bool FullScreenPopup => true;
}

public static class DialogDataExtensions
{
    /// <summary>Disposes the object together with the dialog.</summary>
    public static T AddTo<T>(this T disposable, BaseDialogData dialogData)
        where T : IDisposable
    {
        ArgumentNullException.ThrowIfNull(disposable);
        ArgumentNullException.ThrowIfNull(dialogData);
        dialogData.AddToDisposable(disposable);
        return disposable;
    }
}
