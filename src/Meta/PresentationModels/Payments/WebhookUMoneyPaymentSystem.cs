/*
 * Takes a web purchase from the request to the payment event. InitiatePurchase refuses it, reopens
 * a known page, or has Create ask the server for a new one; Open then makes the purchase active
 * and shows its page in the browser or in a web view. It ends in OnPaid when a payment is
 * reported, or in Abandon when the page can't be opened or is closed. At most one purchase is
 * active, and _active and _pages carry the state between these steps. Initialize has to run first,
 * or no payment event is heard.
 */
using System.Diagnostics.CodeAnalysis;
using Kestro.Networking;
using Kestro.UmoneyPayment;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Models.Payments;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Common;
using Pexa.Meta.Platform.Payments;
using Pexa.Platform.Outside;
using MakePurchaseResponse = pexaDTO.MakePurchaseResponse;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Opens the web page on which a purchase is paid. The payment service reports the payment to the meta server, which
/// sends an event to the game.
/// </summary>
public sealed class WebhookUMoneyPaymentSystem(
    UMoneyWebhookPaymentSystemSettings settings,
    IARPCExecutor executor,
    IMediator mediator,
    IInAppLinker linker,
    INetworkEventsBroadcaster<MSP.Event> events,
    IDialogDataQueue dialogs,
    ISleepBlocker sleepBlocker,
    PlayerCatchUp catchUp
) : IWebhookBasedPaymentSystem, IDisposable
{
    const string Tag = "[WebhookUMoneyPaymentSystem]";

    readonly ReactiveEvent<CompletedWebPurchase> _completed = new();
    readonly ReactiveEvent<PurchaseFailureDescription> _failed = new();
    readonly CompositeDisposable _subscriptions = [];

    /// <summary>The addresses of the pages of unpaid purchases. A second attempt opens the same page.</summary>
    readonly Dictionary<PaymentPair, string> _pages = [];
    WebViewDialogData? _webView;
    /// <summary>
    /// The purchase whose page was opened last and is not settled. The default value, which has no
    /// product id, means that there is none. Open sets it, and OnPaid and Abandon clear it.
    /// </summary>
    PaymentPair _active;

    public IObservable<CompletedWebPurchase> OnCompletePurchase => _completed;
    public IObservable<PurchaseFailureDescription> OnPurchaseFailed => _failed;
    public bool ShouldBlockUIOnPurchaseInitiate => false;
    public PaymentSystemType PaymentSystemType => PaymentSystemType.UMoney;

    // The server verifies these payments by itself, so no receipt ever passes through here.
    public IObservable<VerificationConfirmEvent> OnPurchaseConfirmed => Observable.Empty<VerificationConfirmEvent>();
    public IObservable<(ProductDataVerification Purchase, MakePurchaseResponse Response)> OnConfirmPurchase =>
        Observable.Empty<(ProductDataVerification, MakePurchaseResponse)>();
    public IObservable<VerificationFailedEvent> OnVerificationFailed => Observable.Empty<VerificationFailedEvent>();
    public IObservable<ProductDataVerification> OnConfirmPendingPurchase => Observable.Empty<ProductDataVerification>();

    public void SendToVerification(ProductDataVerification verification) { }

    public void OnPurchaseConfirmedNotification(VerificationConfirmEvent confirmation) { }

    public void Initialize()
    {
        var paid = MSP.Event.EXTERNAL_PURCHASE_COMPLETE_EVENT;
        events.addEventListener(paid, OnPaid);
        _subscriptions.Add(Disposable.Create(() => events.removeEventListener(paid, OnPaid)));
    }

    public void InitiatePurchase(string productId)
    {
        // The offer id is part of the key, with 0 for a product without an offer. The same product
        // under another offer is therefore a different payment with a page of its own.
        var payment = new PaymentPair(productId, linker.GetOfferId(productId) ?? 0);
        // A different payment is refused while one is active. A repeated request for the active
        // one passes this check and gets its page again.
        if (_active.HasProductId && _active != payment)
            Refuse(
                productId,
                PurchaseFailureReason.ExistingPurchasePending,
                $"InApp with productID {productId} has been requested while there is another purchase in progress (productId = {_active.ProductId})"
            );
        else if (_pages.TryGetValue(payment, out var page))
        {
            Log.Info(
                $"{Tag} purchase with pending productId ({productId}) has been initiated again - opening purchase popup."
            );
            Open(payment, page);
        }
        else if (mediator.FindInApp(productId) is { } inApp)
            Create(payment, inApp);
        else
            Refuse(productId, PurchaseFailureReason.Unknown, $"InApp with productID {productId} not found.");
    }

    /// <summary>
    /// False for an unknown in-app and for one without a price text. In the second case the text
    /// can be an empty string instead of null, so callers have to go by the result.
    /// </summary>
    public bool TryGetLocalizedPrice(string inAppId, [NotNullWhen(true)] out string? text)
    {
        text = null;
        if (mediator.FindInApp(inAppId) is not { } inApp)
            return false;
        text = mediator.Dispatch(new PaymentsQuery.GetUMoneyPriceStringForInApp(inApp.ID));
        if (!string.IsNullOrEmpty(text))
            return true;
        Log.Error($"{Tag} Failed to get UMoney price string for inApp with id: {inAppId}");
        return false;
    }

    /// <summary>
    /// True means only that the in-app was found. The price info comes straight from the query and
    /// is not checked here.
    /// </summary>
    public bool TryGetPriceInfo(string inAppId, out InAppPriceInfo? priceInfo)
    {
        var inApp = mediator.FindInApp(inAppId);
        priceInfo = inApp == null ? null : mediator.Dispatch(new PaymentsQuery.GetUMoneyPriceInfoForInApp(inApp.ID));
        return inApp != null;
    }

    public void Dispose()
    {
        TakeDownWebView();
        _subscriptions.Dispose();
    }

    void Create(PaymentPair payment, InApp inApp)
    {
        var request = executor.Execute<UmoneyPaymentCreateResponse>(
            MSP.Request.UMONEY_CREATE_PAYMENT,
            new UMoneyPaymentCreateRequest
            {
                ProductId = inApp.ProductID,
                PurchaseId = inApp.ID,
                PromoId = payment.OfferId,
            }
        );
        // A failed request is reported as a failed purchase. There is no need to reset _active,
        // because only Open sets it, after a successful answer.
        request.OverrideErrorHandler(result =>
        {
            if (!result.Success)
                _failed.Raise(new(payment.ProductId, PurchaseFailureReason.Unknown, ""));
        });
        // Dispose ends this subscription too, so an answer that arrives later no longer opens a
        // page.
        _subscriptions.Add(request.Subscribe(response => Open(payment, response.ConfirmationUrl)));
    }

    void Open(PaymentPair payment, string page)
    {
        // Both are stored before the page opens: Abandon takes the product from _active if the
        // browser fails, and _pages lets the next attempt skip the request to the server.
        _active = payment;
        _pages[payment] = page;
        if (settings.OpenUrlMethod != UMoneyOpenUrlMethod.Browser)
            ShowWebView(page);
        else if (!WebAddress.Open(page))
            Abandon(PurchaseFailureReason.Unknown, $"{Tag} No browser has opened the page.");
    }

    void ShowWebView(string page)
    {
        if (settings.OpenUrlMethod != UMoneyOpenUrlMethod.WebView)
            Log.Error($"{Tag} Unexpected OpenUrlMethod: {settings.OpenUrlMethod}. WebView is used as default method.");
        // An earlier page has to leave the queue first, because _webView remembers only one dialog
        // and the old one could no longer be removed.
        TakeDownWebView();
        _webView = new(page, settings.OpenUrlSchemes);
        // The sleep block and the close handler are tied to the dialog, so they last no longer
        // than it does.
        sleepBlocker.Block().AddTo(_webView);
        _webView.OnClose.Subscribe(_ => OnWebViewClosed()).AddTo(_webView);
        dialogs.Enqueue(_webView);
    }

    void OnWebViewClosed()
    {
        _webView = null;
        Abandon(
            PurchaseFailureReason.UserCancelled,
            $"{Tag} Purchase (productId = {_active.ProductId}) is canceled by user."
        );
    }

    void TakeDownWebView()
    {
        if (_webView != null)
            dialogs.Dequeue(_webView);
        _webView = null;
    }

    /// <summary>
    /// Ends the active purchase as failed. Its page is kept in <see cref="_pages"/>, so that the player can continue
    /// there.
    /// </summary>
    void Abandon(PurchaseFailureReason reason, string message)
    {
        var payment = _active;
        // Cleared before the failure is raised, so a listener that starts another purchase at once
        // is not refused because of this one.
        _active = default;
        if (payment.HasProductId)
            _failed.Raise(new(payment.ProductId, reason, message));
    }

    /// <summary>
    /// Reports a request that never became active. A purchase already in progress and its page stay
    /// as they are.
    /// </summary>
    void Refuse(string productId, PurchaseFailureReason reason, string message)
    {
        Log.Error($"{Tag} {message}");
        _failed.Raise(new(productId, reason, message));
    }

    void OnPaid(NetworkEvent e)
    {
        Log.Info($"{Tag} OnExternalPurchaseCompleteEvent");
        // One of these pages has been paid, and the event doesn't tell which. A paid page accepts nothing more.
        _pages.Clear();
        // The active purchase is taken as the paid one. It is copied because _active is cleared
        // before listeners hear of the completion, which lets them start the next purchase right
        // away.
        var payment = _active;
        if (!payment.HasProductId)
        {
            Log.Error(
                $"{Tag} ExternalPurchaseCompleteEvent event occured while there is no active order - canceling event processing"
            );
            // The player has paid in the browser after closing the page here, so the goods wait on the server.
            catchUp.Fetch();
            return;
        }
        Log.Info($"{Tag} On Event Complete purchase");
        TakeDownWebView();
        _active = default;
        _completed.Raise(new(payment.ProductId, e.getExtensible<MakePurchaseResponse>()!, ForceShowDialog: false));
    }
}
