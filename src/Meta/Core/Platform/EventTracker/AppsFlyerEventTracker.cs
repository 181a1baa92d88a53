using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.EventTracker;

/// <summary>Starts the attribution service once the terms are accepted and the world is known, tells it the player's
/// id, and reports revenue to it.</summary>
public sealed class AppsFlyerEventTracker(
    IAttribution service,
    PexaAppsFlyer starter,
    IAppSettings<PluginSettings> plugins,
    IAuthManager auth,
    IReactiveWorldContainer worlds,
    IRevenueMultiplierProvider multipliers,
    IPrivacyPolicyModel policy,
    IFirebaseTokenHolder? push = null
) : IEventTracker, IAdRevenueEventTracker, IInitializable, IDisposable
{
    const string AppId = "pexa";

    readonly CompositeDisposable _subscriptions = [];
    readonly ReactiveProperty<string> _customerWorld = new("");
    bool _alreadyInit;

    /// <summary>The world that was last reported to the service; empty before it has started.</summary>
    public IReadOnlyReactiveProperty<string> OnUpdateCustomerWorld => _customerWorld;

    public void Initialize() =>
        _subscriptions.Add(policy.IsAgree.Where(agrees => agrees).Take(1).Subscribe(_ => OnAgreed()));

    public void TrackPurchase(StoreProduct product, InAppPriceInfo priceInfo, PaymentSystemType paymentSystemType)
    {
        var purchase = new Dictionary<string, object>
        {
            ["af_revenue"] = multipliers.GetAdRevenueMultipliedPriceString(priceInfo.Price, paymentSystemType),
            ["af_content_type"] = product.Title ?? product.Id,
            ["af_content_id"] = product.Id,
            ["af_currency"] = priceInfo.CurrencyCode,
        };
        service.Send("af_purchase", purchase);
    }

    public void SendAdRevenue(AdImpressionData impression)
    {
        service.Send("af_ad_revenue", AdRevenueFields.Of(impression, "af_", ""));
        Log.Info("[AppsFlyer] SendAdRevenue");
    }

    public void TrackEvent(TrackedEvent trackedEvent) => Log.Error($"AppsFlyer event {trackedEvent} is not supported!");

    public void TrackEvent(string eventName, string content) =>
        service.Send(eventName, new Dictionary<string, object> { ["af_content_type"] = content });

    public void Dispose()
    {
        _subscriptions.Dispose();
        _customerWorld.Dispose();
    }

    void OnAgreed()
    {
        EnterWorld();
        _subscriptions.Add(worlds.WorldChanged.Subscribe(_ => EnterWorld()));
        if (push != null)
            _subscriptions.Add(
                push.Token.Where(token => !string.IsNullOrWhiteSpace(token))
                    .Take(1)
                    .Subscribe(token => service.SetUninstallToken(token!))
            );
    }

    void EnterWorld()
    {
        if (!worlds.Registered)
            return;
        if (!_alreadyInit)
        {
            _alreadyInit = true;
            Log.Info("[Appsflyer] StartAppsFlyer");
            starter.StartAppsFlyer(plugins.Settings.AttributionKey, AppId, UserId);
        }
        service.SetUserId(UserId());
        _customerWorld.Value = worlds.World;
    }

    /// <summary>Returns the id under which the service knows the player. It contains a fingerprint of the login,
    /// because with the login itself the service could play as this player.</summary>
    string UserId() => $"{Fingerprint.Of(auth.Login)}_{worlds.World}";
}
