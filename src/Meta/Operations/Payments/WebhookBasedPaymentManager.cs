/*
 * Redirects the steps of PaymentManager to a web payment system when the settings and the market
 * call for it. OnInitialized asks PaysOnTheWeb once the store is ready, and SwitchToWebhookPayment
 * then connects the events of the web system to the inherited methods, so results reach the same
 * streams either way. The overrides test Web: it is null before the switch, and they fall through
 * to the base class.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Models.Payments;
using Pexa.Meta.Operations;
using Pexa.Platform;
using Quorl;

namespace Pexa.Meta.Platform.Payments;

/// <summary>Uses a web page instead of the store in the markets that the settings list. It switches once the store has
/// reported its currency, and never switches back.</summary>
public sealed class WebhookBasedPaymentManager(
    PaymentServices services,
    IWebhookBasedPaymentSystem web,
    IAppSettings<PluginSettings> plugins,
    IReadOnlyStateContainer<Player> state,
    PlayerPrefsBase prefs
) : PaymentManager(services), IWebhookBasedPaymentManager
{
    /// <summary>
    /// Set at the end of the switch. Web depends on it, and so do the overrides that test Web.
    /// </summary>
    public bool IsUsedWebhookBasedPaymentSystem { get; private set; }

    public override bool ShouldBlockUIOnPurchaseInitiation =>
        Web?.ShouldBlockUIOnPurchaseInitiate ?? base.ShouldBlockUIOnPurchaseInitiation;
    public override PaymentSystemType PaymentSystemType => Web?.PaymentSystemType ?? base.PaymentSystemType;

    IWebhookBasedPaymentSystem? Web => IsUsedWebhookBasedPaymentSystem ? web : null;

    public override InitiatePurchaseResult InitiatePurchase(string id)
    {
        if (Web == null)
            return base.InitiatePurchase(id);
        Web.InitiatePurchase(id);
        // Means only that the web system was asked. The outcome arrives through the events
        // connected in SwitchToWebhookPayment.
        return InitiatePurchaseResult.Success;
    }

    /// <summary>
    /// If the web system has no price for the product, the price of the store or the rules is used.
    /// </summary>
    public override string GetLocalizedPrice(string inAppId) =>
        Web != null && Web.TryGetLocalizedPrice(inAppId, out var text) ? text : base.GetLocalizedPrice(inAppId);

    public override InAppPriceInfo? GetPriceInfo(string inAppId) =>
        Web != null && Web.TryGetPriceInfo(inAppId, out var price) ? price : base.GetPriceInfo(inAppId);

    protected override void OnInitialized()
    {
        base.OnInitialized();
        Log.Info("[PaymentSystem] TrySwitch webhook based payment system");
        if (PaysOnTheWeb())
            SwitchToWebhookPayment();
    }

    protected override void SendToVerification(ProductDataVerification p)
    {
        if (Web == null)
            base.SendToVerification(p);
        else
            Web.SendToVerification(p);
    }

    protected override void SetPurchaseConfirmed(VerificationConfirmEvent confirmation)
    {
        // The web system is told before other listeners. It mustn't raise OnPurchaseConfirmed in
        // response, because that event calls this method again.
        Web?.OnPurchaseConfirmedNotification(confirmation);
        base.SetPurchaseConfirmed(confirmation);
    }

    bool PaysOnTheWeb()
    {
        // Comes first, so not even the cheat type turns on web payment while the settings have it
        // off.
        if (!Mediator.Dispatch(new PaymentsQuery.IsWebhookUsed()))
            return false;
        // The cheat type skips the check of the market.
        if (prefs.GetCheatPaymentType() == (int)CheatPaymentSystemType.UMoney)
            return true;
        var markets = plugins.Settings.WebhookPaymentSettings;
        // Only the first product's currency counts, and if it has one, the country isn't
        // consulted. With only EUR listed and a first currency of USD, the result is false even in
        // a listed country. An empty list or currency leads on to the country.
        if (GetProductsMetadata() is [{ isoCurrencyCode: { Length: > 0 } currency }, ..])
        {
            Log.Info($"[PaymentSystem] isoCurrencyCode {currency}");
            return markets.CurrencyCode.Contains(currency);
        }
        var country = state.State.GetCountryCode();
        Log.Info($"[PaymentSystem] countryCode {country}");
        return markets.Country.Contains(country);
    }

    void SwitchToWebhookPayment()
    {
        Log.Info("[PaymentSystem] InitWebhookPayment");
        // The events are connected before web.Initialize, so one that is raised during that call
        // isn't lost.
        Subscriptions.Add(web.OnPurchaseConfirmed.Subscribe(SetPurchaseConfirmed));
        Subscriptions.Add(
            web.OnCompletePurchase.Subscribe(paid =>
                CompletePurchase(paid.ProductId, paid.Response, paid.ForceShowDialog)
            )
        );
        Subscriptions.Add(web.OnConfirmPurchase.Subscribe(paid => ConfirmPurchase(paid.Purchase, paid.Response)));
        Subscriptions.Add(web.OnVerificationFailed.Subscribe(SetVerificationFailed));
        Subscriptions.Add(web.OnConfirmPendingPurchase.Subscribe(ConfirmPendingPurchase));
        Subscriptions.Add(web.OnPurchaseFailed.Subscribe(OnWebPurchaseFailed));
        web.Initialize();
        Log.Info("[PaymentSystem] Switch to webhook payment system");
        // Comes last, so the overrides keep using the store until the web system is initialized.
        IsUsedWebhookBasedPaymentSystem = true;
    }

    void OnWebPurchaseFailed(PurchaseFailureDescription failure)
    {
        if (FindProduct(failure.ProductId) is { } product)
        {
            // A known product takes the inherited path for failed purchases.
            OnPurchaseFailed(product, failure.Reason);
            return;
        }
        Log.Error($"[PaymentManager] There is no matching product with id {failure.ProductId}");
        // That path needs a product, so here the event is raised directly, with an empty receipt,
        // and listeners still learn of the failure.
        SetPurchaseFailed(new(failure.ProductId, "", failure.Reason));
    }
}
