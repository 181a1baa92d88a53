/*
 * Holds the arguments for rule functions about the shop, promo offers, currency purchases and ads.
 * Several nest JsProgress and OfferRegionalSettings, so a change to either of those reaches these
 * rules as well. The seed and the start of the day are passed in as values, and the caller has to
 * supply them.
 */
using Pexa.Platform;

namespace Pexa.Meta.Operations;

[JsArgument]
public readonly record struct ShopSettings(
    JsProgress playerProgress,
    pexaDTO.ShopType shopType,
    OfferRegionalSettings regionalSettings,
    int seed,
    long startTimeOfCurrentDayMS
);

[JsArgument]
public readonly record struct RefreshAvailableSettings(
    int refreshCounter,
    JsProgress playerProgress,
    pexaDTO.ShopType shopType
);

/// <summary>
/// The progress may be null here, unlike in ShopSettings, so a rule that takes this argument has to
/// cope without it.
/// </summary>
[JsArgument]
public readonly record struct GeneratePromoOfferSettings(
    int offerId,
    JsProgress? playerProgress,
    int seed,
    OfferRegionalSettings regionalSettings,
    long startTimeOfCurrentDayMS
);

[JsArgument]
public readonly record struct PromoOfferIdSettings(JsList<int> offerId, JsList<int> seed);

/// <summary>
/// Describes several offers at once: the ids and seeds are lists in the nested
/// PromoOfferIdSettings, while the player's data is given once.
/// </summary>
[JsArgument]
public readonly record struct PromoOfferPlayerSettings(
    JsProgress? playerProgress,
    OfferRegionalSettings regionalSettings,
    PromoOfferIdSettings promoOfferSettings,
    long startTimeOfCurrentDayMS
);

[JsArgument]
public readonly record struct GetSteamOfferInfoSettings(
    int offerId,
    string currency,
    string country,
    long createdPlayerTime
);

/// <param name="NeededCurrency">Amounts by type.</param>
[JsArgument]
public readonly record struct AdditionalCurrencyPurchaseSettings(JsDictionary<int, int> NeededCurrency);

[JsArgument]
public readonly record struct AdPlacementInfoParameters(
    pexaDTO.AdPlace AdPlace,
    int DailyWithCurrencyCounter,
    PlatformProvider.Platform Platform
);

/// <summary>
/// BattleReward is null when there is no battle loot to pass on.
/// </summary>
[JsArgument]
public readonly record struct GenerateAdLootParameters(
    JsProgress PlayerProgress,
    pexaDTO.AdPlace AdPlace,
    int Seed,
    pexaDTO.Loot? BattleReward,
    long StartTimeOfCurrentDayMS,
    int ClaimCounter
);
