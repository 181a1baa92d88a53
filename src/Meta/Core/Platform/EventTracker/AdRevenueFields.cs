/*
 * Turns an ad impression into the fields of a report, putting one prefix before the two money keys
 * and another before the rest. With "af_" and "", as AppsFlyerEventTracker passes them, the keys
 * are af_revenue and af_currency, but plain country and placement.
 */
using System.Globalization;

namespace Pexa.Meta.Platform.EventTracker;

static class AdRevenueFields
{
    /// <summary>Returns the fields that every report of ad revenue contains. The receiving services only differ in the
    /// prefixes of the keys.</summary>
    public static Dictionary<string, object> Of(AdImpressionData impression, string moneyPrefix, string prefix)
    {
        // Revenue becomes a text with six decimals and a point in every culture, such as
        // "0.012500" for 0.0125.
        var fields = new Dictionary<string, object>
        {
            [$"{moneyPrefix}revenue"] = impression.Revenue.ToString("F6", CultureInfo.InvariantCulture),
            [$"{moneyPrefix}currency"] = impression.RevenueCurrency,
            [$"{prefix}mediation_network"] = impression.AdMediationNetworkName.ToString(),
            [$"{prefix}monetization_network"] = impression.MonetizationNetwork,
            [$"{prefix}country"] = impression.Country.ToUpperInvariant(),
            [$"{prefix}ad_unit"] = impression.AdUnit,
            [$"{prefix}ad_type"] = impression.AdUnitName,
            [$"{prefix}placement"] = impression.Placement,
        };
        if (!string.IsNullOrEmpty(impression.EncryptedCPM))
            fields[$"{prefix}ecpm_payload"] = impression.EncryptedCPM;
        return fields;
    }
}
