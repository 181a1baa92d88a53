using Engine.Content;
using Kestro.Networking.Proto;

namespace Pexa.Meta.Network;

/// <summary>Sends pings from the moment when the server lets the player in until a step of the network chain fails.
/// Their answers set the client's estimate of the server's time.</summary>
public sealed class PingManager : PingManagerCommon<MSP.Request>, IDisposable
{
    readonly PexaNetworkChainObserver _observer;
    readonly IDisposable _subscription;

    public PingManager(
        NetworkRequestSenderWithoutQueue sender,
        IAppSettings<NetworkSettings.Config> config,
        PexaNetworkChainObserver observer,
        IApplicationEventsHolder applicationEventsHolder
    )
        : base(new SyncWatchPersistentStorage(), applicationEventsHolder)
    {
        _observer = observer;
        Init(
            MSP.Request.PING,
            sender,
            config.Settings.Ping ?? throw new ContentException("network-settings.json needs \"Ping\".")
        );
        _subscription = observer.JoinZoneReceived.Subscribe(OnJoinZone);
        observer.StateEndedWithoutSuccess += OnStateEnded;
    }

    public void Dispose()
    {
        _subscription.Dispose();
        _observer.StateEndedWithoutSuccess -= OnStateEnded;
        removeEventListeners();
        StopPing();
    }

    void OnJoinZone(JoinZoneEvent e)
    {
        if (e.Timestamp != null)
            SyncWatch.LastOriginTime = e.Timestamp.Value;
        StartPing();
    }

    void OnStateEnded(Type state, NetworkStateError? error) => StopPing();

    /// <summary>Keeps the times in memory only, since each session gets the time from the server again.</summary>
    sealed class SyncWatchPersistentStorage : ISyncWatchPersistentStorage
    {
        public long LastOriginTime { get; private set; }
        public long LastUpdateTime { get; private set; }

        public void Set(long lastOriginTime, long lastUpdateTime)
        {
            LastOriginTime = lastOriginTime;
            LastUpdateTime = lastUpdateTime;
        }
    }
}
