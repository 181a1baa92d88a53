using System.Reactive;
using pexaDTO;

namespace Pexa.Meta.Platform.Advertising;

/// <summary>Is used in a build without ads. Each request for a video gets the answer no.</summary>
public sealed class DummyAdvertising(bool isInitialized) : IAdvertisement
{
    public IReadOnlyReactiveProperty<bool> Initialized { get; } = new ReactiveProperty<bool>(isInitialized);
    public IObservable<RewardedVideoAdState> RewardedVideoAdStateChange =>
        Observable.Return(new RewardedVideoAdState(ERewardedVideoAdState.Init));
    public IObservable<AdImpressionData> OnAdImpressionDataReady => Observable.Empty<AdImpressionData>();
    public IObservable<Unit> AdvertisingClosed => Observable.Empty<Unit>();
    public AdPlace? CurrentAdvertisingPlace => null;
    public Loot? AdvertisingLoot => null;

    public bool CanShowVideo(AdPlace place) => false;

    public IObservable<bool> TryShowVideo(
        AdPlace place,
        Action? onGameBannerLoaded = null,
        Loot? advertisingLoot = null
    ) => Observable.Return(false);
}

/// <summary>Ads that never start and log an error for each request. It helps to find code that requests ads where it
/// shouldn't.</summary>
public sealed class MockAdvertising(AdvertisingServices services) : BaseAdvertising(services)
{
    public override IReadOnlyReactiveProperty<bool> Initialized { get; } = new ReactiveProperty<bool>();
    public override IObservable<RewardedVideoAdState> RewardedVideoAdStateChange =>
        Observable.Empty<RewardedVideoAdState>();
    public override IObservable<AdImpressionData> OnAdImpressionDataReady => Observable.Empty<AdImpressionData>();

    public static void Init(string userId) => Log.Error("Init Mock Advertising");

    public override bool CanShowVideo(AdPlace place) => false;

    protected override bool ShowVideoImpl(AdPlace place)
    {
        Log.Error("Try to show ads");
        return false;
    }
}
