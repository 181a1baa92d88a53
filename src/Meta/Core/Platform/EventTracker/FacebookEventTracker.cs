using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Models.Payments;
using Pexa.Meta.Platform.Analytics;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.EventTracker;

/// <summary>Tells the social network of purchases, at the store's own price.</summary>
public sealed class FacebookEventTracker(IEventSink sink) : IEventTracker
{
    public void TrackPurchase(StoreProduct product, InAppPriceInfo priceInfo, PaymentSystemType paymentSystemType) =>
        sink.Send(
            "purchase",
            new Dictionary<string, object> { ["price"] = (float)product.Price, ["currency"] = product.Currency }
        );

    public void TrackEvent(TrackedEvent trackedEvent) { }

    public void TrackEvent(string eventName) => sink.Send(eventName, new Dictionary<string, object>());
}
