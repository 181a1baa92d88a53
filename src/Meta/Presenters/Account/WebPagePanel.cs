using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Hosting;
using Engine.Reactive;
using Engine.Scenes;
using Engine.UI;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Presenters.Account;

/// <summary>
/// Stands in for a web page, which the game can't draw: shows the address and offers to open it in the player's
/// browser. With a field for the name it also fills in the stand-in's sign-in page; with a pay button it presses the
/// button of the test payment page.
/// </summary>
public sealed class WebPagePanel : SceneBehaviour, IWebPage
{
    const string DefaultPlayerName = "Player";

    ISecureBrowser? _browser;

    public LabelControl Address { get; set; } = null!;
    public LabelControl Status { get; set; } = null!;
    public SceneObject Spinner { get; set; } = null!;
    public Button Browser { get; set; } = null!;
    public Button Close { get; set; } = null!;
    public InputField? Field { get; set; }
    public Button? SignIn { get; set; }
    public Button? Pay { get; set; }
    public string IdleAlias { get; set; } = "web_page_stand_in";

    [Inject]
    public void SetDependency(ISecureBrowser? browser = null) => _browser = browser;

    /// <summary>
    /// Shows a page. The panel always has a close button, since a desktop has no system key for closing it.
    /// </summary>
    public IObservable<string> Show(string address, IEnumerable<string> schemes, bool hasToolbar) =>
        Observable.Create<string>(observer =>
        {
            var visit = new SerialDisposable();
            Address.SetBinding(LabelModel.Literal(address.Split('?')[0]));
            ShowStatus(IdleAlias);
            return new CompositeDisposable(
                visit,
                Browser.Clicked.Subscribe(_ => visit.Disposable = OpenInBrowser(address, schemes)),
                Close.Clicked.Subscribe(_ => observer.OnCompleted()),
                AddPayButton(address),
                SignInLinks(address).Subscribe(observer.OnNext)
            );
        });

    IDisposable? OpenInBrowser(string address, IEnumerable<string> schemes)
    {
        var visit =
            SignIn != null ? _browser?.Open(address, schemes.First())
            : WebAddress.Open(address) ? Disposable.Empty
            : null;
        ShowStatus(visit != null ? "web_page_opened" : "web_page_no_browser");
        return visit;
    }

    IDisposable AddPayButton(string address)
    {
        if (Pay == null || !TestPaymentPage.IsAt(address))
            return Disposable.Empty;
        Pay.Object.Active = true;
        Browser.Rect.AnchoredPosition -= new Vector2(Pay.Rect.Size.X / 2 + 8, 0);
        ShowStatus("web_page_payment");
        return Pay
            .Clicked.Select(_ => TestPaymentPage.Pay(address))
            .Switch()
            .Subscribe(isPaid => ShowStatus(isPaid ? "please_wait" : "purchase_common_error"));
    }

    IObservable<string> SignInLinks(string address)
    {
        if (Field is not { } field || SignIn == null)
            return Observable.Never<string>();
        return SignIn
            .Clicked.Merge(field.Submitted.Select(_ => Unit.Default))
            .Merge(Streams.NextFrame().Do(_ => field.Activate()).IgnoreElements())
            .Select(_ =>
            {
                Status.Object.Active = false;
                Spinner.Active = true;
                return AccountWeb
                    .SignIn(address, string.IsNullOrWhiteSpace(field.Text) ? DefaultPlayerName : field.Text)
                    .Catch(Observable.Defer(Fail));
            })
            .Switch();
    }

    IObservable<string> Fail()
    {
        ShowStatus("sign_in_failed");
        // The player goes on writing, so the next Enter tries again.
        Field?.Activate();
        return Observable.Empty<string>();
    }

    void ShowStatus(string alias)
    {
        Spinner.Active = false;
        Status.SetBindingAndEnableSceneObject(LabelModel.Alias(alias));
    }
}
