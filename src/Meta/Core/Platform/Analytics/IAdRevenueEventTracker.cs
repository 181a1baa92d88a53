namespace Pexa.Meta.Platform.Analytics;

/// <summary>A service that records the revenue of ads.</summary>
public interface IAdRevenueEventTracker
{
    void SendAdRevenue(AdImpressionData impression);
}
