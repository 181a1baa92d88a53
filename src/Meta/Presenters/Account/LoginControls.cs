/*
 * Binds two dialogs that offer ways to sign in. The first gives its controls ready button models,
 * including one for guests; the second has plain buttons and forwards their clicks to its dialog
 * model. What a choice leads to is decided in the models.
 */
using System.Reactive.Disposables;
using Pexa.Meta.Platform;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;
using Pexa.Meta.Presenters.Dialogs;

namespace Pexa.Meta.Presenters.Account;

public sealed class QuorlIdWindowPopupControl : StaticDialogControl<QuorlIdWindowPopupData>
{
    ITutorialStepAnalyticsLogMessenger? _analytics;

    public ButtonControl Email { get; set; } = null!;
    public ButtonControl Apple { get; set; } = null!;
    public ButtonControl Google { get; set; } = null!;
    public ButtonControl Guest { get; set; } = null!;

    [Inject]
    public void SetDependency(ITutorialStepAnalyticsLogMessenger? analytics = null) => _analytics = analytics;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Email.SetBindingAndSetActive(DialogModel.EmailButton);
        Apple.SetBindingAndSetActive(DialogModel.AppleButton);
        Google.SetBindingAndSetActive(DialogModel.GoogleButton);
        Guest.SetBindingAndSetActive(DialogModel.GuestButton);
        // Sent at each model update, so binding another model logs the step again. Without an
        // injected messenger nothing is sent.
        _analytics?.SendLogs(TutorialStepLogName.Login);
    }
}

public sealed class LoginSelectMethodDialogControl : StaticDialogControl<LoginSelectMethodDialogData>
{
    public Button Email { get; set; } = null!;
    public Button Apple { get; set; } = null!;
    public Button Google { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        // The lambdas read DialogModel at the moment of the click. A subscription left from an
        // earlier update would therefore call the current model a second time, which is why all
        // three belong to modelBindings.
        modelBindings.Add(Email.Clicked.Subscribe(_ => DialogModel.ClickEmail()));
        modelBindings.Add(Apple.Clicked.Subscribe(_ => DialogModel.ClickApple()));
        modelBindings.Add(Google.Clicked.Subscribe(_ => DialogModel.ClickGoogle()));
    }
}
