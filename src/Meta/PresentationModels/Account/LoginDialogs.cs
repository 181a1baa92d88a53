/*
 * Holds the data of the windows through which a player signs in: the page itself, the choice of a
 * method and the window of the first start. They only raise events, and their owner does the
 * signing in. The page and the method choice close themselves after reporting, while the
 * first-start window leaves closing to its owner.
 */
using System.Reactive;
using Engine.Reactive;
using Pexa.Meta.Platform.Accounts;

namespace Pexa.Meta.PresentationModels;

/// <summary>The sign-in page within the game.</summary>
/// <param name="deeplinkUrlScheme">Beginning of the link with which the page reports its result.</param>
public sealed class WebViewLoginDialogData(
    string url,
    string deeplinkUrlScheme,
    bool showEmbeddedToolbar,
    DialogsQueuePriority dialogsQueuePriority = DialogsQueuePriority.Default
) : DialogData(dialogsQueuePriority)
{
    readonly ReactiveEvent<QuorlIdResult> _onReceiveDeeplink = new();

    public override DialogType DialogType => DialogType.WebViewLogin;
    public string Url => url;
    public string DeeplinkUrlScheme => deeplinkUrlScheme;
    public bool ShowEmbeddedToolbar => showEmbeddedToolbar;
    public IObservable<QuorlIdResult> OnReceiveDeeplink => _onReceiveDeeplink;

    /// <summary>
    /// Passes over links that don't begin with the expected scheme and leaves the page open for
    /// them. The comparison is case-sensitive.
    /// </summary>
    public void SetDeeplink(string link)
    {
        if (!link.StartsWith(deeplinkUrlScheme, StringComparison.Ordinal))
            return;
        _onReceiveDeeplink.Raise(QuorlIdLoginHelper.ResultOf(link));
        Close();
    }
}

/// <summary>
/// Closing this dialog by its background raises none of the events, so no sign-in starts.
/// </summary>
public sealed class LoginSelectMethodDialogData() : DialogData(backgroundClose: true)
{
    readonly ReactiveEvent<Unit> _onClickEmail = new();
    readonly ReactiveEvent<Unit> _onClickApple = new();
    readonly ReactiveEvent<Unit> _onClickGoogle = new();

    public override DialogType DialogType => DialogType.LoginSelectMethod;
    public IObservable<Unit> OnClickEmail => _onClickEmail;
    public IObservable<Unit> OnClickApple => _onClickApple;
    public IObservable<Unit> OnClickGoogle => _onClickGoogle;

    public void ClickEmail() => Choose(_onClickEmail);

    public void ClickApple() => Choose(_onClickApple);

    public void ClickGoogle() => Choose(_onClickGoogle);

    /// <summary>
    /// The choice is raised before closing, because QuorlIdProvider ties its subscriptions to the
    /// dialog's lifetime. The sign-in therefore starts while this dialog is still open.
    /// </summary>
    void Choose(ReactiveEvent<Unit> method)
    {
        method.Raise();
        Close();
    }
}

/// <summary>The window of the first start. It asks the player to sign in or to play as a guest.</summary>
public sealed class QuorlIdWindowPopupData : FullScreenPopupData
{
    public override FullScreenDialogType DialogType => FullScreenDialogType.QuorlId;
    public IButtonModel EmailButton { get; } = new ButtonModel();
    public IButtonModel AppleButton { get; } = new ButtonModel();
    public IButtonModel GoogleButton { get; } = new ButtonModel();
    public IButtonModel GuestButton { get; } = new ButtonModel();
}
