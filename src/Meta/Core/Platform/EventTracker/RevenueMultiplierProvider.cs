/*
 * Works out what remains of a price by multiplying it with a factor from the settings. The helper
 * extends the interface, so it serves any provider, and its text has a decimal point whatever the
 * device's culture.
 */
using System.Globalization;

namespace Pexa.Meta.Platform.EventTracker;

/// <summary>Returns the share of a price that is left after the payment system has taken its fee.</summary>
public interface IRevenueMultiplierProvider
{
    decimal GetRevenueMultiplier(PaymentSystemType paymentSystemType);
}

public sealed class RevenueMultiplierProvider(IAppSettings<AppsflyerRevenueMultiplier> multipliers)
    : IRevenueMultiplierProvider
{
    public decimal GetRevenueMultiplier(PaymentSystemType paymentSystemType)
    {
        multipliers.Settings.TryGetMultiplier(paymentSystemType, out var text);
        // Only this parse decides on success: "0.85" gives 0.85, while a null text or "0,85" logs
        // an error and yields 1, the full price.
        if (decimal.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var multiplier))
            return multiplier;
        Log.Error("Revenue multiplier getting failed");
        return 1;
    }
}

public static class RevenueMultiplierHelper
{
    public static string GetAdRevenueMultipliedPriceString(
        this IRevenueMultiplierProvider provider,
        decimal price,
        PaymentSystemType paymentSystemType
    ) => (price * provider.GetRevenueMultiplier(paymentSystemType)).ToString(CultureInfo.InvariantCulture);
}
