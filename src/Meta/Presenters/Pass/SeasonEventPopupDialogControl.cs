/*
 * Shows an event dialog whose picture, link and buttons are all optional. OnModelUpdate fills it
 * from the dialog data, and both buttons end in CloseOnButtonClick; Ok may open a link before
 * that.
 */
namespace Pexa.Meta.Presenters.Pass;

public sealed class SeasonEventPopupDialogControl : StaticDialogControl<SeasonEventPopupDialogData>
{
    IToastPublisher _toasts = null!;

    public LabelControl Title { get; set; } = null!;
    public LabelControl Message { get; set; } = null!;
    public ExtendedImage Illustration { get; set; } = null!;
    public ExtendedImage Backdrop { get; set; } = null!;
    public Button Ok { get; set; } = null!;
    public Button Cancel { get; set; } = null!;

    public void SetDependency(IToastPublisher toasts) => _toasts = toasts;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Title.SetBinding(DialogModel.Title);
        Message.SetBinding(DialogModel.Description);
        Backdrop.LoadSpriteByPathAndActive(DialogModel.BgImage);
        ShowIllustration();

        Show(Ok, DialogModel.OkButtonAlias);
        Show(Cancel, DialogModel.CancelButtonAlias);
        modelBindings.Add(Ok.Clicked.Subscribe(_ => FollowLink()));
        modelBindings.Add(Cancel.Clicked.Subscribe(_ => CloseOnButtonClick()));
    }

    /// <summary>
    /// A null title hides the button, so the dialog data decides which buttons exist. The label is
    /// bound in both cases, which keeps no title from an earlier model.
    /// </summary>
    static void Show(Button button, LabelModel? title)
    {
        button.Object.Active = title != null;
        button.Object.Find<LabelControl>()!.SetBinding(title);
    }

    /// <summary>
    /// Without a path the illustration is left alone. Size and offset are applied separately, so
    /// data that gives only one of them keeps the other as it is in the layout.
    /// </summary>
    void ShowIllustration()
    {
        if (string.IsNullOrEmpty(DialogModel.ImagePath))
            return;
        Illustration.LoadSpriteByPathAndActive(DialogModel.ImagePath);
        if (DialogModel.Resolution is { } size)
            Illustration.Rect.SizeDelta = size;
        if (DialogModel.Offset is { } offset)
            Illustration.Rect.AnchoredPosition = offset;
    }

    /// <summary>
    /// An empty link skips the browser, but the dialog closes either way.
    /// </summary>
    void FollowLink()
    {
        if (!string.IsNullOrEmpty(DialogModel.Url))
            _toasts.OpenInBrowser(DialogModel.Url);
        CloseOnButtonClick();
    }
}
