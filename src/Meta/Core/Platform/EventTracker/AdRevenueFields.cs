using System.Globalization;

namespace Pexa.Meta.Platform.EventTracker;

static class AdRevenueFields
{
    /// <summary>The fields that every report of an ad's revenue has; receivers differ only in how their keys begin.</summary>
    public static Dictionary<string, object> Of(AdImpressionData impression, string moneyPrefix, string prefix)
    {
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
