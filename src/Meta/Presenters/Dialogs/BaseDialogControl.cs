using Pexa.Meta.Configs;

namespace Pexa.Meta.Presenters.Dialogs;

/// <summary>The view of a popup. It never removes itself: it closes its data, and the widget does the rest.</summary>
public abstract class BaseDialogControl : BaseControl<BaseDialogData>
{
    /// <summary>It has been answered and is on its way out, so it hears no more presses.</summary>
    public bool IsClosing { get; protected set; }
}

/// <summary>Adds the way in and out, and the blurred screen behind. An override of <c>OnModelUpdate</c> calls this one
/// first.</summary>
public abstract class BaseDialogControl<T> : BaseDialogControl
    where T : BaseDialogData
{
    public WindowAnimator? WindowAnimator { get; set; }
    public BlurScreenTexture? Blur { get; set; }

    protected T DialogModel { get; private set; } = null!;

    public void OpenAnimation() => WindowAnimator?.AnimateOpen();

    public void ChangeClickableChildren() => DialogModel.ChangeClickableChildren();

    /// <summary>Plays the way out, then closes the data. Override it to refuse or to do more.</summary>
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
        // The player has answered it, so it must not come back after what pushed it aside.
        if (IsClosing)
            FinishClosing();
    }

    void FinishClosing()
    {
        if (!IsClosing)
            return;
        IsClosing = false;
        DialogModel.Close();
        // Data that refuses to close would leave the screen blocked by nothing to be seen.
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

/// <summary>A click beside the window closes it, if its data says so.</summary>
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
