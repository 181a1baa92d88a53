/*
 * Lets callers report to several trackers as if they were one, by passing each purchase or event
 * on to them in array order.
 */
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.EventTracker;

public sealed class EventTrackerAggregate(IEventTracker[] trackers) : IEventTracker
{
    public void TrackPurchase(StoreProduct product, InAppPriceInfo priceInfo, PaymentSystemType paymentSystemType)
    {
        foreach (var tracker in trackers)
            tracker.TrackPurchase(product, priceInfo, paymentSystemType);
    }

    public void TrackEvent(TrackedEvent trackedEvent)
    {
        foreach (var tracker in trackers)
            tracker.TrackEvent(trackedEvent);
    }
}
