/*
 * Builds the regional argument that shop and promo rules receive. GetRegionalSettings fills in the
 * current platform and the player's country, then leaves the rest to the second method.
 */
namespace Pexa.Meta.Operations;

/// <summary>The player's platform, country and origin, for rules that choose offers by them.</summary>
[JsArgument]
public readonly record struct OfferRegionalSettings(
    int platform,
    string countryCode,
    long createdPlayerTime,
    string? companyName,
    string? crossPromo
);

public static class RegionalSettingsHelper
{
    public static OfferRegionalSettings GetRegionalSettings(this Player player) =>
        player.GetRegionalSettingsForPlatformAndCountry(PlatformHelper.GetPlatform(), player.GetCountryCode());

    /// <summary>
    /// Call this directly to ask the rules about another platform or country; the other values
    /// still come from the player.
    /// </summary>
    public static OfferRegionalSettings GetRegionalSettingsForPlatformAndCountry(
        this Player player,
        int platform,
        string countryCode
    ) => new(platform, countryCode, player.CreatedDate.Value, player.GetCompanyName(), player.GetCrossPromo());
}
