/*
 * Declares how purchases and named events are handed to a tracking service, without any logic of
 * its own.
 */
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Analytics;

public enum TrackedEvent
{
    Unknown,
}

/// <summary>A service that records purchases.</summary>
public interface IEventTracker
{
    void TrackPurchase(StoreProduct product, InAppPriceInfo priceInfo, PaymentSystemType paymentSystemType);
    void TrackEvent(TrackedEvent trackedEvent);
}
