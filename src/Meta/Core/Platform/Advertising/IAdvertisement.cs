using pexaDTO;

namespace Pexa.Meta.Platform.Advertising;

/// <summary>Shows videos for a reward. The caller claims that reward himself.</summary>
public interface IAdvertisement
{
    bool CanShowVideo(AdPlace place);

    /// <summary>Tells once whether the reward was earned.</summary>
    IObservable<bool> TryShowVideo(AdPlace place, Action? onGameBannerLoaded = null, Loot? advertisingLoot = null);
}
