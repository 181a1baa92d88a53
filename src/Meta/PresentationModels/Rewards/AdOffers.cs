namespace Pexa.Meta.PresentationModels;

public static class AdOffers
{
    /// <summary>
    /// Whether the player can watch an advertisement at this placement now: it is available, and its daily limit is not
    /// reached.
    /// </summary>
    public static bool CanWatchAd(this IMediator mediator, Player player, pexaDTO.AdPlace place) =>
        mediator.Dispatch(new AdvertisementQuery.GetAvailableAdPlacements()).Contains(place)
        && mediator
            .Dispatch(new AdvertisementQuery.GetAdPlacementInfo(place))
            .IsAds(player.PlayerAds.GetAdDailyCounterByPlace(place.DtoToMetaState()));
}
