/*
 * Builds log records for purchases and ad revenue and hands them to the event logger. Both
 * reporting methods read their own flag from the settings at each call and return without a record
 * when it is off. No state is kept between calls, and TrackEvent ignores its argument.
 */
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.EventTracker;

/// <summary>Reports revenue to the game's own server, if the settings enable it.</summary>
public sealed class PexaEventTracker(
    IRevenueMultiplierProvider multipliers,
    IAppSettings<LoggerConfig> config,
    IEventLogger logger
) : IEventTracker, IAdRevenueEventTracker
{
    public void TrackPurchase(StoreProduct product, InAppPriceInfo priceInfo, PaymentSystemType paymentSystemType)
    {
        if (!config.Settings.EnablePurchaseTracking)
            return;
        // The multiplier is looked up twice: inside the price helper and again for its own field.
        // A price of 10 with a multiplier of 0.7 is sent as the text "7.0" next to the number 0.7.
        var purchase = new
        {
            yarvik_revenue = multipliers.GetAdRevenueMultipliedPriceString(priceInfo.Price, paymentSystemType),
            yarvik_revenue_multiplier = multipliers.GetRevenueMultiplier(paymentSystemType),
            yarvik_payment_system_type = paymentSystemType.ToString(),
            yarvik_content_type = product.Title ?? product.Id,
            yarvik_content_id = product.Id,
            yarvik_currency = priceInfo.CurrencyCode,
        };
        logger.AddLoggerEvent("YARVIK_PURCHASE", purchase);
        Log.Info("[PexaEventTracker] TrackPurchase");
    }

    public void TrackEvent(TrackedEvent trackedEvent) { }

    public void SendAdRevenue(AdImpressionData impression)
    {
        if (!config.Settings.EnableAdRevenueTracking)
            return;
        logger.AddLoggerEvent("YARVIK_AD_REVENUE", AdRevenueFields.Of(impression, "yarvik_", "yarvik_"));
        Log.Info("[KadraEventTracker] SendAdRevenue");
    }
}
