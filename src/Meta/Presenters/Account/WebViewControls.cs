using System.Reactive.Disposables;
using Engine.Hosting;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Dialogs;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Presenters.Account;

/// <summary>A page of the web as a dialog. The page's own way out closes the dialog.</summary>
public abstract class WebPageDialogControl<T> : BaseDialogControl<T>
    where T : BaseDialogData
{
    IWebPage Page => Object.Get<WebPagePanel>()!;

    protected IDisposable Show(string address, IEnumerable<string> schemes, bool hasToolbar, Action<string> onLink) =>
        Page.Show(address, schemes, hasToolbar).Subscribe(onLink, CloseOnButtonClick);
}

public sealed class WebViewPopupControl : WebPageDialogControl<WebViewDialogData>
{
    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(Show(DialogModel.Url, DialogModel.OpenUrlSchemes ?? [], true, link => WebAddress.Open(link)));
    }
}

public sealed class WebViewLoginDialogControl : WebPageDialogControl<WebViewLoginDialogData>
{
    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        var (app, data) = (GameHost.Current!.App, DialogModel);
        app.LinkOpened += data.SetDeeplink;
        modelBindings.Add(Disposable.Create(() => app.LinkOpened -= data.SetDeeplink));
        modelBindings.Add(Show(data.Url, [data.DeeplinkUrlScheme], data.ShowEmbeddedToolbar, data.SetDeeplink));
    }
}
