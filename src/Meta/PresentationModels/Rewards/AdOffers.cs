namespace Pexa.Meta.PresentationModels;

public static class AdOffers
{
    /// <summary>The place is open to the player, and has an advertisement left today.</summary>
    public static bool CanWatchAd(this IMediator mediator, Player player, pexaDTO.AdPlace place) =>
        mediator.Dispatch(new AdvertisementQuery.GetAvailableAdPlacements()).Contains(place)
        && mediator
            .Dispatch(new AdvertisementQuery.GetAdPlacementInfo(place))
            .IsAds(player.PlayerAds.GetAdDailyCounterByPlace(place.DtoToMetaState()));
}
