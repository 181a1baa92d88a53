using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.EventTracker;

/// <summary>Is used in a build that reports nothing.</summary>
public sealed class DummyEventTracker : IEventTracker
{
    public void TrackPurchase(StoreProduct product, InAppPriceInfo priceInfo, PaymentSystemType paymentSystemType) { }

    public void TrackEvent(TrackedEvent trackedEvent) { }

    public void TrackHeroLevel(int level) { }
}
