using System.Reactive.Linq;
using Engine.Audio;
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
        _session.Answer(false);
        _session.AwaitDialog<TestAdData>();
        Assert.True(IsSilent && _session.IsBlocked());

        _session.Answer(isWatched);
        _session.Until(() => _results.Count > 0);
        Assert.Equal([isWatched], _results);
        Assert.False(IsSilent || _session.IsBlocked());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_advertiser_hears_the_real_answer_which_is_asked_once(bool consents)
    {
        Show();
        _session.Answer(consents);
        Assert.Equal(consents, _session.AwaitDialog<TestAdData>().IsPersonal);

        _session.Start();
        Show();
        Assert.Equal(consents, Assert.IsType<TestAdData>(_session.AwaitDialog<DialogData>()).IsPersonal);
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
        _session.Answer(false);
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

    IDisposable Show()
    {
        _session.Until(() => Ads.CanShowVideo(AdPlace.AdGacha));
        return Ads.TryShowVideo(AdPlace.AdGacha).Subscribe(_results.Add);
    }
}
