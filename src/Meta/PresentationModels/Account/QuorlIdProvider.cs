/*
 * Leads the player through signing in to the maker's account. A failed automatic sign-in opens one
 * window and a direct request opens another; OfferLogins binds the buttons of both to Login. The
 * strategy's result goes to the events provider, and OnEvent reacts to that provider's events by
 * opening or closing a window. The current window and the cancellation source are shared, so one
 * window is open and one attempt runs at a time.
 */
using System.Reactive;
using System.Reactive.Disposables;
using Engine.Hosting;
using Engine.Injection;
using Kestro.Networking.Proto;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Accounts;

namespace Pexa.Meta.PresentationModels;

public interface IQuorlIdProvider
{
    /// <summary>Wipes the player's data as well. A restart must follow.</summary>
    void Logout();

    /// <summary>Forgets how an account signed in that isn't linked any more. The next start would link it again.</summary>
    void ForgetLogin();

    /// <summary>Asks how to sign in. <paramref name="onResult"/> isn't called if the
    /// player closes the popup without a choice.</summary>
    void ShowQuorlIdMethodPopup(Action<QuorlIdResult> onResult);
}

/// <summary>Asks the player to sign in to the maker's account, after the automatic sign-in
/// failed or when the player wants to.</summary>
public sealed class QuorlIdProvider(
    IQuorlIdEventsProvider eventsProvider,
    IDialogDataQueue dialogDataQueue,
    IQuorlIdLoginStrategy loginStrategy,
    IToastPublisher toastPublisher,
    IAppSettings<QuorlIdSettings> quorlIdSettings,
    IUserDataCleaner userDataCleaner,
    PexaNetworkChainObserver networkChainObserver,
    IQuorlIdGameService quorlIdGameService
) : IQuorlIdProvider, IInitializable, IDisposable
{
    const string LOGGED_HINT_ALIAS = "hint_info_logged";

    readonly CompositeDisposable _disposable = [];
    BaseDialogData? _dialogData;
    CancellationTokenSource? _cancellationTokenSource;

    public void Initialize()
    {
        // The login is confirmed only once a received player lists a Quorl account among the
        // linked ones. An entry without an account doesn't match.
        _disposable.Add(
            networkChainObserver
                .PlayerReceived.Where(player =>
                    player.AllAccounts.Any(linked => linked.Account?.AuthType == AuthType.Quorl)
                )
                .Subscribe(_ => quorlIdGameService.ConfirmQuorlIdLogin())
        );
        _disposable.Add(eventsProvider.OnEvent.Subscribe(OnEvent));
    }

    public void Logout()
    {
        quorlIdGameService.logout();
        userDataCleaner.Clean();
    }

    public void ForgetLogin() => quorlIdGameService.CleanRefreshToken();

    public void ShowQuorlIdMethodPopup(Action<QuorlIdResult> onResult)
    {
        // If a window is already open, the request is dropped and its onResult isn't called.
        if (IsShown())
            return;
        var dialog = new LoginSelectMethodDialogData();
        OfferLogins(dialog, dialog.OnClickEmail, dialog.OnClickApple, dialog.OnClickGoogle, onResult);
        dialogDataQueue.Enqueue(dialog);
    }

    public void Dispose()
    {
        CancelToken();
        _disposable.Dispose();
    }

    void OnEvent(QuorlIdEvent signInEvent)
    {
        if (signInEvent == QuorlIdEvent.AutoSignInFailed)
        {
            ShowQuorlIdPreloader();
            return;
        }
        // Events other than AutoSignInFailed, Guest included, close the open window. Only
        // SignInFinished also shows the toast.
        _dialogData?.Close();
        if (signInEvent == QuorlIdEvent.SignInFinished)
            toastPublisher.Publish(
                new ToastModel(LabelModel.Alias(LOGGED_HINT_ALIAS), ToastNotificationType.LoginInfo)
            );
    }

    void ShowQuorlIdPreloader()
    {
        if (IsShown())
            return;
        var window = new QuorlIdWindowPopupData();
        OfferLogins(window, window.EmailButton.OnClick, window.AppleButton.OnClick, window.GoogleButton.OnClick);
        window.GuestButton.OnClick.Subscribe(_ => SkipLogin()).AddTo(window);
        dialogDataQueue.Enqueue(window);
    }

    /// <summary>
    /// Logs an error when a window is open, so call it only where a second window would be a
    /// mistake.
    /// </summary>
    bool IsShown()
    {
        if (_dialogData != null)
            Log.Error("[QuorlId] QuorlId windows already shown");
        return _dialogData != null;
    }

    void OfferLogins(
        BaseDialogData dialog,
        IObservable<Unit> email,
        IObservable<Unit> apple,
        IObservable<Unit> google,
        Action<QuorlIdResult>? onResult = null
    )
    {
        // Set before the dialog is queued, so one that still waits in the queue counts as shown
        // too. Closing it clears the field and lets the next window open.
        _dialogData = dialog;
        dialog.OnClose.Subscribe(_ => _dialogData = null).AddTo(dialog);
        email.Subscribe(_ => Login(null, onResult)).AddTo(dialog);
        apple.Subscribe(_ => Login(QuorlIdLoginProvider.apple, onResult)).AddTo(dialog);
        google.Subscribe(_ => Login(QuorlIdLoginProvider.google, onResult)).AddTo(dialog);
    }

    void Login(QuorlIdLoginProvider? provider, Action<QuorlIdResult>? onResult)
    {
        // Without this, the strategy that shows the page in the game would find its earlier page
        // open and refuse the new attempt.
        CancelToken();
        _cancellationTokenSource = new CancellationTokenSource();
        loginStrategy.Login(quorlIdSettings.Settings.Url, Report, _cancellationTokenSource.Token, provider);

        // Runs for failed results as well as successful ones, so onResult has to look at what it
        // gets. The events provider is told first.
        void Report(QuorlIdResult result)
        {
            eventsProvider.SetResult(result);
            onResult?.Invoke(result);
        }
    }

    /// <summary>
    /// Cancels a sign-in that may be under way. The window isn't closed here but in OnEvent, when
    /// Guest arrives.
    /// </summary>
    void SkipLogin()
    {
        CancelToken();
        eventsProvider.PublishEvent(QuorlIdEvent.Guest);
    }

    void CancelToken()
    {
        // Cancel runs the callbacks registered by the strategy before it returns, so the old page
        // is closed by the time Login goes on.
        _cancellationTokenSource?.Cancel();
        _cancellationTokenSource = null;
    }
}
