/*
 * Requests a code as soon as the dialog is bound, and shows a waiting state until ShowCode
 * receives it. Only then do Accept and Share get their handlers. Accept confirms and closes the
 * dialog, Share can be pressed again and again, and the close button cancels through the model.
 */
namespace Pexa.Meta.Presenters.Lobby;

/// <summary>Waits for a code and shows it: that of a new team, or the one that support asks for.</summary>
public sealed class GenerateCodePopupControl : StaticDialogControl<GenerateCodeDialogData>
{
    /// <summary>
    /// Keys of the visual states. ICON_SHARE and ICON_COPY must match the names of the values of
    /// DialogModel.Icon, which is turned into a key with ToString.
    /// </summary>
    const string GENERATE_COMPLETE = "Yellow",
        GENERATE_PROCESS = "Gray",
        ICON_SHARE = "Share",
        ICON_COPY = "Copy";

    IToastPublisher _toasts = null!;

    public LabelControl Title { get; set; } = null!;
    public LabelControl Message { get; set; } = null!;
    public PexaTextWrapper Code { get; set; } = null!;
    public Button Accept { get; set; } = null!;
    public Button Share { get; set; } = null!;

    [States(GENERATE_COMPLETE, GENERATE_PROCESS)]
    public StateSwitcher Switcher { get; set; } = null!;

    [States(ICON_SHARE, ICON_COPY)]
    public StateSwitcher IconState { get; set; } = null!;

    public void SetDependency(IToastPublisher toasts) => _toasts = toasts;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Title.SetBinding(DialogModel.Title);
        Message.SetBinding(DialogModel.LabelProcess);
        IconState.SwitchState(DialogModel.Icon.ToString());
        // The waiting state is set before Generate is subscribed to; a code that came at once
        // would otherwise be covered by it again.
        Switcher.SwitchState(GENERATE_PROCESS);
        Accept.Interactable = false;
        modelBindings.Add(DialogModel.Generate().Subscribe(code => ShowCode(code, modelBindings)));
        // Not every dialog has a close button. Take(1) keeps a second click, for example while the
        // dialog is closing, from cancelling twice.
        if (Close != null)
            modelBindings.Add(Close.Clicked.Take(1).Subscribe(_ => DialogModel.Cancel()));
    }

    /// <summary>
    /// Expects one code per binding, since each call adds handlers for its own code. They go into
    /// the bindings of the dialog and so end together with them.
    /// </summary>
    void ShowCode(string code, CompositeDisposable modelBindings)
    {
        Message.SetBinding(DialogModel.LabelComplete);
        Switcher.SwitchState(GENERATE_COMPLETE);
        Code.SetFixedString(code);
        Accept.Interactable = true;
        modelBindings.Add(
            Accept
                .Clicked.Take(1)
                .Subscribe(_ =>
                {
                    DialogModel.Accept();
                    CloseOnButtonClick();
                })
        );
        modelBindings.Add(
            Share.Clicked.Subscribe(_ =>
            {
                DialogModel.ShareCode(code);
                _toasts.Publish(new ToastModel(LabelModel.Alias("code_copied_toast")));
            })
        );
    }
}
