namespace Pexa.Meta.Platform.Advertising;

/// <summary>Keeps one video of an ad network loaded. The next one is loaded after each video; after a failure, the
/// intervals grow, and it is only tried while the game is online. The network may report on any thread, but the events
/// are raised on the main thread.</summary>
public abstract class AdvertisingProviderBase(INetworkConnectionStateObserver connection) : IDisposable
{
    /// <summary>Limits the waiting time between two attempts to 2 to the power of this, in seconds.</summary>
    const int MaxAttempt = 6;

    readonly MainThread _main = GameHost.Current!.MainThread;
    readonly SerialDisposable _retry = new();
    int _attempt;

    public event Action<AdvertisingInfo>? OnAdLoadedEvent;
    public event Action<AdvertisingError>? OnAdLoadFailedEvent;
    public event Action<AdvertisingInfo>? OnAdDisplayedEvent;
    public event Action<AdImpressionData>? OnAdRevenuePaidEvent;
    public event Action<AdvertisingInfo>? OnAdHiddenEvent;
    public event Action<AdvertisingError>? OnAdDisplayFailedEvent;
    public event Action<AdvertisingPlacement>? OnAdReceivedRewardEvent;
    public event Action<AdvertisingInfo>? OnAdClickedEvent;
    public event Action? OnAdShowEvent;

    public bool Initialized => !string.IsNullOrWhiteSpace(AdUnit);
    public abstract AdMediationNetworkName NetworkName { get; }

    protected string AdUnit { get; private set; } = "";
    protected string CountryCode { get; private set; } = "";
    protected string RevenueCurrency { get; private set; } = "";
    protected CompositeDisposable EventsDisposable { get; } = [];

    /// <summary>Starts loading videos. Only the first call has an effect.</summary>
    public void Init(string adUnit, string countryCode, string revenueCurrency)
    {
        if (Initialized)
            return;
        AdUnit = adUnit;
        CountryCode = countryCode;
        RevenueCurrency = revenueCurrency;
        OnInit();
        CacheAd();
    }

    public abstract bool IsAvailable();

    public abstract bool Show(string placementName);

    public void Dispose()
    {
        _retry.Dispose();
        EventsDisposable.Dispose();
    }

    protected abstract void OnInit();

    protected abstract void CacheAd();

    protected void OnAdLoaded(AdvertisingInfo info) =>
        _main.Run(() =>
        {
            _retry.Disposable = null;
            _attempt = 0;
            OnAdLoadedEvent?.Invoke(info);
        });

    protected void OnAdLoadFailed(AdvertisingError error) =>
        _main.Run(() =>
        {
            OnAdLoadFailedEvent?.Invoke(error);
            _retry.Disposable = connection
                .NetworkEstablishedAsObservable.Where(isOnline => isOnline)
                .Take(1)
                .SelectMany(_ => Streams.After(NextDelay(), unscaled: true))
                .Subscribe(_ => CacheAd());
        });

    protected void OnAdHidden(AdvertisingInfo info) =>
        _main.Run(() =>
        {
            OnAdHiddenEvent?.Invoke(info);
            CacheAd();
        });

    protected void OnAdDisplayFailed(AdvertisingError error) =>
        _main.Run(() =>
        {
            OnAdDisplayFailedEvent?.Invoke(error);
            CacheAd();
        });

    protected void OnAdDisplayed(AdvertisingInfo info) => _main.Run(() => OnAdDisplayedEvent?.Invoke(info));

    protected void OnAdRevenuePaid(AdImpressionData data) => _main.Run(() => OnAdRevenuePaidEvent?.Invoke(data));

    protected void OnAdReceivedReward(AdvertisingPlacement placement) =>
        _main.Run(() => OnAdReceivedRewardEvent?.Invoke(placement));

    protected void OnAdClicked(AdvertisingInfo info) => _main.Run(() => OnAdClickedEvent?.Invoke(info));

    protected void OnAdShow() => _main.Run(() => OnAdShowEvent?.Invoke());

    float NextDelay()
    {
        _attempt = Math.Min(MaxAttempt, _attempt + 1);
        return 1 << _attempt;
    }
}
