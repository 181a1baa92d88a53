namespace Pexa.Meta.PresentationModels;

public static class AdOffers
{
    /// <summary>
    /// Whether the player can watch an advertisement at this placement now: it is available, and its daily limit is not
    /// reached.
    /// </summary>
    public static bool CanWatchAd(this IMediator mediator, Player player, pexaDTO.AdPlace placement) =>
        mediator.Dispatch(new AdvertisementQuery.GetAvailableAdPlacements()).Contains(placement)
        && mediator
            .Dispatch(new AdvertisementQuery.GetAdPlacementInfo(placement))
            .IsAds(player.PlayerAds.GetAdDailyCounterByPlace(placement.DtoToMetaState()));
}
