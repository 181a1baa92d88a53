/*
 * Follows the ad states and gathers them in a single VideoAdLogData. OnState opens the record and
 * Record updates it, while the separate AdvertisingClosed signal makes Report send and clear it.
 * Initialize must run first, since it makes both subscriptions.
 */
namespace Pexa.Meta.Platform.Analytics;

/// <summary>Records a video from its start until it is closed, and then reports it. A video that fails isn't
/// reported.</summary>
public sealed class VideoAdvertisingAnalyticsLogger(
    IAdvertisement ads,
    IVideoAdvertisingAnalyticsLogMessenger messenger
) : IInitializable, IDisposable
{
    readonly CompositeDisposable _subscriptions = [];
    VideoAdLogData? _record;
    DateTime _start;

    public void Initialize()
    {
        _subscriptions.Add(ads.RewardedVideoAdStateChange.Subscribe(OnState));
        _subscriptions.Add(ads.AdvertisingClosed.Subscribe(_ => Report()));
    }

    public void Dispose() => _subscriptions.Dispose();

    void OnState(RewardedVideoAdState state)
    {
        Log.Info($"New ads state: {state.State}");
        var canBegin =
            state.State
            is ERewardedVideoAdState.Init
                or ERewardedVideoAdState.Opened
                or ERewardedVideoAdState.ImpressionDataReady;
        // Clicks, rewards, failures and closings don't open a record, so a late one can't create a
        // report of its own.
        if (_record == null && canBegin)
        {
            _record = new();
            _start = DateTime.UtcNow;
        }
        if (_record != null)
            Record(_record, state);
    }

    void Record(VideoAdLogData record, RewardedVideoAdState state)
    {
        record.Status = true;
        // The last known place is kept if the ads no longer have a current one.
        record.Placement = ads.CurrentAdvertisingPlace ?? record.Placement;
        switch (state.State)
        {
            case ERewardedVideoAdState.Init:
                _start = state.AdvertisingOpenTime.ToUniversalTime();
                break;
            case ERewardedVideoAdState.Failed:
                // Without a record, the closing signal that may follow has nothing to report.
                _record = null;
                break;
            // An Init state without an opening time sets _start to the year 1, and the duration
            // then stays 0. Otherwise, a video open for 30 seconds gives 30,000.
            case ERewardedVideoAdState.Closed when _start > DateTime.UnixEpoch:
                record.Duration = (long)(DateTime.UtcNow - _start).TotalMilliseconds;
                break;
            case ERewardedVideoAdState.Rewarded:
                record.Shown = true;
                record.Get = true;
                break;
            case ERewardedVideoAdState.Clicked:
                record.Click = true;
                break;
            case ERewardedVideoAdState.ImpressionDataReady:
                record.Network = state.AdNetwork;
                break;
        }
    }

    void Report()
    {
        if (_record != null)
            messenger.SendLogs(_record);
        // Clearing the record lets the next video begin a new one and keeps a repeated signal from
        // reporting twice.
        _record = null;
    }
}
