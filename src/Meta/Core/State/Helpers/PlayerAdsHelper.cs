namespace Pexa.Meta.State;

public static class PlayerAdsHelper
{
    public const int DEFAULT_CLAIM_COUNTER = 0;

    public static PlayerAdEntry? GetAdEntry(this PlayerAds playerAds, AdPlace adPlace) =>
        playerAds.AdEntriesList.Find(entry => entry.Place == adPlace);

    public static int GetAdCounterByPlace(this PlayerAds playerAds, AdPlace adPlace) =>
        playerAds.GetAdEntry(adPlace)?.ClaimCounter ?? DEFAULT_CLAIM_COUNTER;

    public static int GetAdDailyCounterByPlace(this PlayerAds playerAds, AdPlace adPlace) =>
        playerAds.GetAdEntry(adPlace)?.WithAdCounter ?? 0;

    public static int GetCurrencyDailyCounterByPlace(this PlayerAds playerAds, AdPlace adPlace) =>
        playerAds.GetAdEntry(adPlace)?.WithCurrencyCounter ?? 0;

    /// <summary>Returns the entry of an ad placement, and adds it if it is missing. Since this may change the state,
    /// call it on a clone. If there is no free slot, the property <c>Exists</c> of the result is false.</summary>
    public static PlayerAdEntry GetOrAddAdEntriesByPlace(this PlayerAds playerAds, AdPlace adPlace)
    {
        if (playerAds.GetAdEntry(adPlace) is { } known)
            return known;
        if (playerAds.AdEntriesList.Find(EmptyHelper.IsEmpty) is not { } entry)
            return default;
        entry.Place = adPlace;
        entry.ClaimCounter = DEFAULT_CLAIM_COUNTER;
        entry.WithAdCounter = 0;
        entry.WithCurrencyCounter = 0;
        return entry;
    }

    public static AdPlace DtoToMetaState(this pexaDTO.AdPlace adPlace) => (AdPlace)adPlace;

    public static pexaDTO.AdPlace MetaStateToDto(this AdPlace adPlace) => (pexaDTO.AdPlace)adPlace;
}
