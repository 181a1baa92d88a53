using System.Reactive;
using pexaDTO;

namespace Pexa.Meta.Platform.Advertising;

/// <summary>The ads as the game uses them, on top of an ad network's own class. Despite its name, it shows ads to
/// paying players too.</summary>
public sealed class SkipAdvertisingForPayerDecorator(IAdvertisement inner) : IAdvertisement
{
    public IReadOnlyReactiveProperty<bool> Initialized => inner.Initialized;
    public IObservable<RewardedVideoAdState> RewardedVideoAdStateChange => inner.RewardedVideoAdStateChange;
    public IObservable<AdImpressionData> OnAdImpressionDataReady => inner.OnAdImpressionDataReady;
    public IObservable<Unit> AdvertisingClosed => inner.AdvertisingClosed;
    public AdPlace? CurrentAdvertisingPlace => inner.CurrentAdvertisingPlace;
    public Loot? AdvertisingLoot => inner.AdvertisingLoot;

    public bool CanShowVideo(AdPlace place) => inner.CanShowVideo(place);

    public IObservable<bool> TryShowVideo(
        AdPlace place,
        Action? onGameBannerLoaded = null,
        Loot? advertisingLoot = null
    ) => Observable.Defer(() => inner.TryShowVideo(place, onGameBannerLoaded, advertisingLoot));
}
