using System.Reactive.Linq;
using Engine.Audio;
using Engine.Reactive;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Advertising;
using Pexa.Meta.PresentationModels;
using Pexa.Platform.Outside;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.Tests.Payments;

public sealed class AdvertisingTests : IDisposable
{
    readonly RecordedNotices _notices = new();
    readonly List<bool> _results = [];
    readonly Session _session;

    public AdvertisingTests() => _session = new(_notices.Bind);

    IAdvertisement Ads => _session.Get<IAdvertisement>();
    bool IsSilent => _session.Get<SoundMixer>().Paused;

    public void Dispose() => _session.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_a_video_that_was_watched_earns_its_reward(bool isWatched)
    {
        Show();
        _session.AwaitDialog<TestAdData>();
        Assert.True(IsSilent && _session.IsBlocked());

        _session.Answer(isWatched);
        _session.Until(() => _results.Count > 0);
        Assert.Equal([isWatched], _results);
        Assert.False(IsSilent || _session.IsBlocked());
    }

    [Fact]
    public void Whoever_stops_waiting_gets_sound_and_menus_back()
    {
        var showing = Show();
        Assert.True(IsSilent);
        showing.Dispose();
        Assert.False(IsSilent || _session.IsBlocked());
    }

    [Fact]
    public void A_video_that_fails_says_no_after_its_box()
    {
        _session.Get<StandInSettings>().AdsFailToShow = true;
        Show();
        _session.Until(() => _notices.Shown.Count > 0);
        Assert.Equal(["video_ads_error"], _notices.Shown);
        Assert.Empty(_results);
        Assert.False(IsSilent || _session.IsBlocked());

        _notices.Confirm();
        Assert.Equal([false], _results);
    }

    [Fact]
    public void Failed_loads_are_repeated_at_doubling_intervals()
    {
        _session.Until(() => Ads.CanShowVideo(AdPlace.AdGacha));
        _session.Get<StandInSettings>().AdsFailToLoad = true;
        var mediation = _session.Get<IAdMediation>();
        var seconds = new List<int>();
        var second = 0;
        using var _ = mediation.Events.Subscribe(_ => seconds.Add(second));

        mediation.Load("rewarded");
        for (; second < 16; second++)
            _session.Host.RunFrames(60);
        Assert.Equal([0, 2, 6, 14], seconds);
    }

    [Fact]
    public void A_network_that_breaks_when_it_is_asked_is_reported_and_frees_the_menus()
    {
        using var ads = new BrokenAds(_session.Get<AdvertisingServices>());
        Exception? heard = null;
        using var showing = ads.TryShowVideo(AdPlace.AdGacha).Subscribe(_results.Add, error => heard = error);

        Assert.Equal("broken", heard?.Message);
        Assert.Equal(["video_ads_error"], _notices.Shown);
        Assert.False(IsSilent || _session.IsBlocked());
    }

    [Fact]
    public void What_a_network_reports_on_a_thread_of_its_own_is_heard_on_the_main_one()
    {
        using var provider = new AnyThreadProvider(_session.Get<INetworkConnectionStateObserver>());
        Thread? heardOn = null;
        provider.OnAdClickedEvent += _ => heardOn = Thread.CurrentThread;

        var network = new Thread(provider.Click);
        network.Start();
        network.Join();
        _session.Frames();

        Assert.Same(Thread.CurrentThread, heardOn);
    }

    IDisposable Show()
    {
        _session.Until(() => Ads.CanShowVideo(AdPlace.AdGacha));
        return Ads.TryShowVideo(AdPlace.AdGacha).Subscribe(_results.Add);
    }

    sealed class BrokenAds(AdvertisingServices services) : BaseAdvertising(services)
    {
        public override IReadOnlyReactiveProperty<bool> Initialized { get; } = new ReactiveProperty<bool>(true);
        public override IObservable<RewardedVideoAdState> RewardedVideoAdStateChange =>
            Observable.Never<RewardedVideoAdState>();
        public override IObservable<AdImpressionData> OnAdImpressionDataReady => Observable.Never<AdImpressionData>();

        public override bool CanShowVideo(AdPlace place) => throw new InvalidOperationException("broken");

        protected override bool ShowVideoImpl(AdPlace place) => false;
    }

    sealed class AnyThreadProvider(INetworkConnectionStateObserver connection) : AdvertisingProviderBase(connection)
    {
        public override AdMediationNetworkName NetworkName => AdMediationNetworkName.Unknown;

        public void Click() => OnAdClicked(new AdvertisingInfo("fish"));

        public override bool IsAvailable() => false;

        public override bool Show(string placementName) => false;

        protected override void OnInit() { }

        protected override void CacheAd() { }
    }
}
