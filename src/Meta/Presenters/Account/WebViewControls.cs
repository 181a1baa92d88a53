/*
 * Connects dialogs to the WebPagePanel on their own object. The base class turns the panel's
 * stream into calls: a link goes to the handler that the dialog passed in, and completion closes
 * the dialog. WebViewPopupControl opens such links outside or switches to built-in text, while
 * WebViewLoginDialogControl hands them to its model as deeplinks.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Network;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Presenters.Account;

/// <summary>Dialog that shows a web page. It closes when the page's close button is clicked.</summary>
public abstract class WebPageDialogControl<T> : BaseDialogControl<T>
    where T : BaseDialogData
{
    IWebPage Page => Object.Get<WebPagePanel>()!;

    /// <summary>
    /// The caller must keep the result in its modelBindings, because disposing it is what detaches
    /// the panel's buttons.
    /// </summary>
    protected IDisposable Show(string address, IEnumerable<string> schemes, bool hasToolbar, Action<string> onLink) =>
        Page.Show(address, schemes, hasToolbar).Subscribe(onLink, CloseOnButtonClick);
}

/// <summary>
/// Shows a web address. Unless the settings name others, the terms and the privacy policy are the game's own, and their
/// text is shown in the dialog itself.
/// </summary>
public sealed class WebViewPopupControl : WebPageDialogControl<WebViewDialogData>
{
    const string Own = "Own",
        Foreign = "Foreign";

    ServerSettings _server = null!;

    [States(Own, Foreign)]
    public StateSwitcher Switcher { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;
    public LabelControl Text { get; set; } = null!;
    public Button Done { get; set; } = null!;

    public void SetDependency(IServerSettingsProvider server) => _server = server.Settings;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(Show(DialogModel.Url, DialogModel.OpenUrlSchemes ?? [], true, link => WebAddress.Open(link)));
        modelBindings.Add(Done.Clicked.Subscribe(_ => CloseOnButtonClick()));
        // Set first, so that a dialog which showed the game's own text before is reset. The
        // comparison below is between whole addresses: one with an extra query stays Foreign.
        Switcher.SwitchState(Foreign);
        if (DialogModel.Url == _server.Resolve(TermsOfUseSettings.OwnTerms))
            ShowOwn("terms_of_use_url", "terms_of_use_page");
        else if (DialogModel.Url == _server.Resolve(TermsOfUseSettings.OwnPolicy))
            ShowOwn("privacy_policy_url", "privacy_policy_page");
    }

    void ShowOwn(string title, string text)
    {
        Switcher.SwitchState(Own);
        Title.SetBinding(LabelModel.Alias(title));
        Text.SetBinding(LabelModel.Alias(text));
    }
}

public sealed class WebViewLoginDialogControl : WebPageDialogControl<WebViewLoginDialogData>
{
    /// <summary>
    /// The deeplink can arrive by two routes, through the app's LinkOpened event or from the page
    /// itself, and both end in SetDeeplink.
    /// </summary>
    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        var app = GameHost.Current!.App;
        // Held in a local so that the handler is later removed from the same model it was added
        // for, even if DialogModel has changed by then.
        var data = DialogModel;
        app.LinkOpened += data.SetDeeplink;
        modelBindings.Add(Disposable.Create(() => app.LinkOpened -= data.SetDeeplink));
        modelBindings.Add(Show(data.Url, [data.DeeplinkUrlScheme], data.ShowEmbeddedToolbar, data.SetDeeplink));
    }
}
