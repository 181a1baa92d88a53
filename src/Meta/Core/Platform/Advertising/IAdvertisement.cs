using System.Reactive;
using pexaDTO;

namespace Pexa.Meta.Platform.Advertising;

/// <summary>Shows videos for a reward. The caller claims that reward himself.</summary>
public interface IAdvertisement
{
    IReadOnlyReactiveProperty<bool> Initialized { get; }
    IObservable<RewardedVideoAdState> RewardedVideoAdStateChange { get; }
    IObservable<AdImpressionData> OnAdImpressionDataReady { get; }

    /// <summary>After the result of each video that was closed; not after a failure.</summary>
    IObservable<Unit> AdvertisingClosed { get; }

    /// <summary>Of the video that is running.</summary>
    AdPlace? CurrentAdvertisingPlace { get; }
    Loot? AdvertisingLoot { get; }

    bool CanShowVideo(AdPlace place);

    /// <summary>Tells once whether the reward was earned. Before ads have started, it says no and then fails.</summary>
    IObservable<bool> TryShowVideo(AdPlace place, Action? onGameBannerLoaded = null, Loot? advertisingLoot = null);
}
