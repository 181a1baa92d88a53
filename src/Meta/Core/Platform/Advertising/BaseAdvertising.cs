using System.Reactive;
using Engine.Audio;
using AdPlace = pexaDTO.AdPlace;
using Loot = pexaDTO.Loot;

namespace Pexa.Meta.Platform.Advertising;

public sealed record AdvertisingServices(
    IUIBlockerDataQueue Blocks,
    IAppSettings<AdvertisingSettings> Settings,
    IErrorNotifier<string> Notifier,
    SoundMixer Sound
);

/// <summary>Shows a video and reduces its many states to one answer: whether the reward was earned. Meanwhile the menus
/// are blocked and the game is muted.</summary>
public abstract partial class BaseAdvertising(AdvertisingServices services) : IAdvertisement, IDisposable
{
    readonly ReactiveEvent<Unit> _closed = new();
    readonly CompositeDisposable _notices = [];
    readonly SerialDisposable _lateReward = new();

    public abstract IReadOnlyReactiveProperty<bool> Initialized { get; }
    public abstract IObservable<RewardedVideoAdState> RewardedVideoAdStateChange { get; }
    public abstract IObservable<AdImpressionData> OnAdImpressionDataReady { get; }
    public IObservable<Unit> AdvertisingClosed => _closed;
    public AdPlace? CurrentAdvertisingPlace { get; private set; }
    public Loot? AdvertisingLoot { get; private set; }

    public abstract bool CanShowVideo(AdPlace place);

    public IObservable<bool> TryShowVideo(
        AdPlace place,
        Action? onGameBannerLoaded = null,
        Loot? advertisingLoot = null
    )
    {
        Log.Info("[ADS] TryShowVideo");
        CurrentAdvertisingPlace = place;
        AdvertisingLoot = advertisingLoot;
        _lateReward.Disposable = null;
        return Observable.Create<bool>(observer => new Showing(this, services, observer).Start(place));
    }

    public virtual void Dispose()
    {
        _closed.Complete();
        _lateReward.Dispose();
        _notices.Dispose();
    }

    /// <summary>Requests a video and reports <see cref="ERewardedVideoAdState.Init"/>. Returns false if there is no
    /// video.</summary>
    protected abstract bool ShowVideoImpl(AdPlace place);

    void ClearCurrentVideo()
    {
        CurrentAdvertisingPlace = null;
        AdvertisingLoot = null;
    }

    /// <summary>Logs whether a reward still arrives after the wait, which would mean that the wait is set too short.
    /// The reward isn't granted.</summary>
    void TrackLateReward()
    {
        var wait = services.Settings.Settings.WaitForRewardTimeInSeconds;
        var tracking = services.Settings.Settings.WaitForRewardedEventAfterTimeoutTimeInSeconds;
        if (tracking <= 0)
            return;
        var start = DateTime.UtcNow;
        var late = RewardedVideoAdStateChange
            .Where(state => state.State == ERewardedVideoAdState.Rewarded)
            .Select(_ =>
                "[ADS] Rewarded event has been invoked later than expected: Consider to increase "
                + $"WaitForRewardTimeInSeconds (which is {wait} seconds now) for {(DateTime.UtcNow - start).TotalSeconds} seconds."
            );
        var never = Streams
            .After(tracking, unscaled: true)
            .Select(_ =>
                $"[ADS] Rewarded event has not been invoked for {tracking} seconds after "
                + $"WaitForRewardTimeInSeconds (which is {wait} seconds) finished."
            );
        _lateReward.Disposable = late.Merge(never).Take(1).Subscribe(text => Log.Info(text));
    }
}
