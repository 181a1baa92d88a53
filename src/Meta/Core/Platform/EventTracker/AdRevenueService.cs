/*
 * Listens to the impression data of the ads from Initialize until Dispose and passes each
 * impression to the trackers, one after another in array order.
 */
namespace Pexa.Meta.Platform.EventTracker;

public sealed class AdRevenueEventTrackerAggregate(IAdRevenueEventTracker[] trackers) : IAdRevenueEventTracker
{
    public void SendAdRevenue(AdImpressionData impression)
    {
        foreach (var tracker in trackers)
            tracker.SendAdRevenue(impression);
    }
}

/// <summary>Reports the revenue of each ad to all trackers.</summary>
public sealed class AdRevenueService(AdRevenueEventTrackerAggregate trackers, IAdvertisement ads)
    : IInitializable,
        IDisposable
{
    IDisposable? _impressions;

    public void Initialize() => _impressions = ads.OnAdImpressionDataReady.Subscribe(trackers.SendAdRevenue);

    /// <summary>
    /// Does nothing if Initialize was never called.
    /// </summary>
    public void Dispose() => _impressions?.Dispose();
}
