using Pexa.Meta.Configs;

namespace Pexa.Meta.Presenters.Dialogs;

/// <summary>
/// Base of the views of popups. A view never removes itself: it closes its data, and the widget that shows it does
/// the rest.
/// </summary>
public abstract class BaseDialogControl : BaseControl<BaseDialogData>
{
    /// <summary>Whether the popup has been answered and is closing. It takes no more clicks then.</summary>
    public bool IsClosing { get; protected set; }
}

/// <summary>
/// Adds the opening and closing animation, and the blurred background. An override of <c>OnModelUpdate</c> must call
/// the base method first.
/// </summary>
public abstract class BaseDialogControl<T> : BaseDialogControl
    where T : BaseDialogData
{
    public WindowAnimator? WindowAnimator { get; set; }
    public BlurScreenTexture? Blur { get; set; }

    protected T DialogModel { get; private set; } = null!;

    public void OpenAnimation() => WindowAnimator?.AnimateOpen();

    public void ChangeClickableChildren() => DialogModel.ChangeClickableChildren();

    /// <summary>Plays the closing animation, then closes the data. Override it to refuse, or to do more.</summary>
    public virtual void CloseOnButtonClick()
    {
        if (IsClosing)
            return;
        if (WindowAnimator == null || !IsRunning)
        {
            DialogModel.Close();
            return;
        }
        SetClosing(true);
        WindowAnimator.AnimateClose(FinishClosing);
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        DialogModel = (T)Model;
        Blur?.Type = Model.FullScreenPopup
            ? ScreenshotType.FullScreenPopupBlurBackground
            : ScreenshotType.PopupBlurBackground;
        OpenAnimation();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // The player has answered the popup, so it must not reappear after the one that displaced it.
        if (IsClosing)
            FinishClosing();
    }

    void FinishClosing()
    {
        if (!IsClosing)
            return;
        IsClosing = false;
        DialogModel.Close();
        // If the data refuses to close, the popup is shown again. Otherwise it would block the screen while it is
        // invisible.
        if (!IsRunning)
            return;
        SetClosing(false);
        OpenAnimation();
    }

    void SetClosing(bool isClosing)
    {
        IsClosing = isClosing;
        Object.Get<CanvasGroup>()?.BlocksPointer = !isClosing;
        ChangeClickableChildren();
        var focus = UserInterface.Of(Stage.Picture).Focus;
        if (isClosing && focus.Selected?.FindAbove<BaseDialogControl>() == this)
            focus.Select(null);
    }
}

/// <summary>Adds a background that closes the popup when it is clicked, if the popup's data allows that.</summary>
public abstract class BackgroundCloseDialogControl<T> : BaseDialogControl<T>
    where T : BaseDialogData
{
    public Button? BackgroundClose { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        if (BackgroundClose != null && DialogModel.BackgroundClose)
            modelBindings.Add(BackgroundClose.Clicked.Subscribe(_ => BackgroudnCloseClick()));
    }

    protected virtual void BackgroudnCloseClick() => CloseOnButtonClick();
}
