using System.Reactive;
using pexaDTO;

namespace Pexa.Meta.Platform.Advertising;

/// <summary>Shows videos for a reward. The caller has to claim the reward.</summary>
public interface IAdvertisement
{
    IReadOnlyReactiveProperty<bool> Initialized { get; }
    IObservable<RewardedVideoAdState> RewardedVideoAdStateChange { get; }
    IObservable<AdImpressionData> OnAdImpressionDataReady { get; }

    /// <summary>Fires after the result of each video that was closed, but not after a failure.</summary>
    IObservable<Unit> AdvertisingClosed { get; }

    /// <summary>The ad placement whose video is running; null if there is none.</summary>
    AdPlace? CurrentAdvertisingPlace { get; }
    Loot? AdvertisingLoot { get; }

    bool CanShowVideo(AdPlace place);

    /// <summary>Shows a video. The stream gives one value that tells whether the reward was earned. If ads aren't
    /// initialized, it gives false and then an error.</summary>
    IObservable<bool> TryShowVideo(AdPlace place, Action? onGameBannerLoaded = null, Loot? advertisingLoot = null);
}

public static class AdvertisementExtensions
{
    /// <summary>Shows a video on each click, and fires when the reward was earned. A video that fails doesn't end the
    /// stream, so the button can be clicked again.</summary>
    public static IObservable<Unit> ShowVideoOn(this IAdvertisement ads, IObservable<Unit> clicks, AdPlace place) =>
        clicks
            .Select(_ => ads.TryShowVideo(place).Catch(Observable.Return(false)))
            .Switch()
            .Where(isEarned => isEarned)
            .Select(_ => Unit.Default);
}
