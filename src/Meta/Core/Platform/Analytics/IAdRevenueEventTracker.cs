namespace Pexa.Meta.Platform.Analytics;

/// <summary>Whoever counts what ads earn.</summary>
public interface IAdRevenueEventTracker
{
    void SendAdRevenue(AdImpressionData impression);
}
