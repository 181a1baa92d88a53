using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.EventTracker;

/// <summary>Reports purchases to the social network, with the price of the store.</summary>
public sealed class FacebookEventTracker(FacebookHandler handler) : IEventTracker
{
    public void TrackPurchase(StoreProduct product, InAppPriceInfo priceInfo, PaymentSystemType paymentSystemType) =>
        handler.TrackEventPurchase(product);

    public void TrackEvent(TrackedEvent trackedEvent) { }

    public void TrackEvent(string eventName) => handler.TrackEvent(eventName);
}
