using System.Reactive.Disposables;
using Engine.Hosting;
using Kestro.Localization;
using Pexa.Meta.Platform.Accounts;

namespace Pexa.Meta.PresentationModels;

/// <summary>Services that the sign-in page can use. Their names stand in its address exactly as spelled here.</summary>
public enum QuorlIdLoginProvider
{
    apple,
    google,
}

/// <summary>Opens the sign-in page and reports its result.</summary>
public interface IQuorlIdLoginStrategy
{
    /// <param name="provider">Null signs the player in by e-mail.</param>
    void Login(
        string url,
        Action<QuorlIdResult> onResult,
        CancellationToken cancellationToken,
        QuorlIdLoginProvider? provider = null
    );
}

public abstract class BaseQuorlIdLoginStrategy(ILocalizationProvider localizationProvider) : IQuorlIdLoginStrategy
{
    const string Platform = "standalone";

    public abstract void Login(
        string url,
        Action<QuorlIdResult> onResult,
        CancellationToken cancellationToken,
        QuorlIdLoginProvider? provider = null
    );

    protected string GetUrl(string url, string redirectUrl, QuorlIdLoginProvider? provider)
    {
        var language =
            localizationProvider.CurrentLocalizationSettings?.GetValueOrDefault(localizationProvider.Language)?.code
            ?? "en";
        var address = $"{url}?redirect_url={redirectUrl}&project=yarvik&lang={language}&platform={Platform}";
        return provider == null ? address : $"{address}&provider={provider}";
    }
}

/// <summary>Shows the sign-in page in the game. The page reports its result by
/// opening a link of the game's own scheme.</summary>
public sealed class WebViewQuorlIdLoginStrategy(
    ILocalizationProvider localizationProvider,
    IDialogDataQueue dialogDataQueue,
    ISecureBrowser browser,
    IToastPublisher toasts,
    AppState app
) : BaseQuorlIdLoginStrategy(localizationProvider), IDisposable
{
    public const string REDIRECT_URL = "glimmerfen.oauth:/oauth2/quorl";

    readonly SerialDisposable _loginDisposable = new();
    readonly SerialDisposable _cancelDisposable = new();
    WebViewLoginDialogData? _currentDialogData;

    public override void Login(
        string url,
        Action<QuorlIdResult> onResult,
        CancellationToken cancellationToken,
        QuorlIdLoginProvider? provider = null
    )
    {
        if (_currentDialogData != null)
        {
            Log.Error("[QuorlId] WebView already active");
            return;
        }
        var address = GetUrl(url, REDIRECT_URL, provider);
        _loginDisposable.Disposable = null;

        // This provider refuses pages that are shown within other programs, so its page goes to the browser.
        // If no browser opens, the page in the game is still worth a try.
        if (provider == QuorlIdLoginProvider.google && browser.Open(address, REDIRECT_URL) is { } visit)
        {
            // The game may cover the browser's window.
            toasts.Publish(new ToastModel(LabelModel.Alias("web_page_opened")));
            AwaitLink(visit, onResult);
        }
        else
            ShowPage(new WebViewLoginDialogData(address, REDIRECT_URL, provider != null), onResult);
        _cancelDisposable.Disposable = cancellationToken.Register(Cancel);
    }

    public void Dispose()
    {
        _loginDisposable.Dispose();
        _cancelDisposable.Dispose();
    }

    void AwaitLink(IDisposable visit, Action<QuorlIdResult> onResult)
    {
        app.LinkOpened += OnLink;
        _loginDisposable.Disposable = new CompositeDisposable(visit, Disposable.Create(() => app.LinkOpened -= OnLink));

        void OnLink(string link)
        {
            if (!link.StartsWith(REDIRECT_URL, StringComparison.Ordinal))
                return;
            Log.Info("[QuorlId] Receive deeplink");
            var result = QuorlIdLoginHelper.ResultOf(link);
            if (result.IsSucces)
                _loginDisposable.Disposable = null;
            onResult(result);
        }
    }

    void ShowPage(WebViewLoginDialogData page, Action<QuorlIdResult> onResult)
    {
        _currentDialogData = page;
        page.OnClose.Subscribe(_ => _currentDialogData = null).AddTo(page);
        page.OnReceiveDeeplink.Do(_ => Log.Info("[QuorlId] Receive deeplink")).Subscribe(onResult).AddTo(page);
        dialogDataQueue.Enqueue(page);
    }

    void Cancel()
    {
        _currentDialogData?.Close();
        _currentDialogData = null;
        _loginDisposable.Disposable = null;
    }
}

/// <summary>Opens the sign-in page in the player's browser, whatever the provider,
/// for a game that can't show web pages.</summary>
public sealed class LoopbackQuorlIdLoginStrategy(
    ILocalizationProvider localizationProvider,
    ProgramStarter? start = null
) : BaseQuorlIdLoginStrategy(localizationProvider)
{
    public override void Login(
        string url,
        Action<QuorlIdResult> onResult,
        CancellationToken cancellationToken,
        QuorlIdLoginProvider? provider = null
    )
    {
        var redirect = new LoopbackRedirect(query => onResult(QuorlIdLoginHelper.ResultOf(query)));
        cancellationToken.Register(redirect.Dispose);
        if (!WebAddress.Open(GetUrl(url, redirect.Address, provider), start))
            redirect.Dispose();
    }
}
