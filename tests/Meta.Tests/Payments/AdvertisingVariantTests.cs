/*
 * Runs ads through whole game sessions and checks when they may start, what the advertiser learns
 * about consent and whether the menus stay free. Most tests build a Session, drive it with Until,
 * Await or Answer, and then read the ad service or the dialog queue. Variants of a service come in
 * through the session's registrations or are made by hand with Services.Make. The tracking test
 * needs no session and calls its manager directly.
 */
using System.Reactive.Linq;
using Pexa.Meta.Platform.Advertising;
using Pexa.Meta.PresentationModels;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.Tests.Payments;

public sealed class AdvertisingVariantTests
{
    [Fact]
    public void With_mocks_for_consent_and_keys_the_ads_start_all_the_same()
    {
        using var session = new Session(services =>
        {
            services.Single<MockGoogleMobileAdsConsent>().Preferred();
            services.Single<MockAppLovinSettingsProvider>().Preferred();
        });

        session.Until(() => session.Get<IAdvertisement>().CanShowVideo(AdPlace.AdGacha));
        // An empty queue shows that the ads came up without putting a question to the player.
        Assert.Null(session.Get<IDialogDataQueue>().CurrentItem.Value);
    }

    [Fact]
    public void Ads_that_are_switched_off_say_no_and_leave_the_menus_free()
    {
        using var session = new Session();
        var results = new List<bool>();
        Assert.Equal([false], session.Await(new DummyAdvertising(true).TryShowVideo(AdPlace.AdGacha)));

        using var mock = session.Services.Make<MockAdvertising>();
        // The mock emits false and then fails. Await throws at the failure and loses the value, so
        // Do notes it on the way.
        var error = Assert.ThrowsAny<Exception>(() =>
            session.Await(mock.TryShowVideo(AdPlace.AdGacha).Do(results.Add))
        );
        Assert.Equal("Ads are not initialized", error.Message);
        Assert.Equal([false], results);
        Assert.False(session.IsBlocked());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_first_login_asks_for_consent_and_the_advertiser_hears_the_answer_ever_after(bool consents)
    {
        using var session = new Session(asksForConsent: true);
        session.Answer(consents);
        // Only the first round follows an answer. The second runs after a restart without one, so
        // it passes only if the consent was kept.
        for (var start = 1; start <= 2; start++)
        {
            var ads = session.Get<IAdvertisement>();
            session.Until(() => ads.CanShowVideo(AdPlace.AdGacha));
            using var showing = ads.TryShowVideo(AdPlace.AdGacha).Subscribe();
            Assert.Equal(consents, Assert.IsType<TestAdData>(session.AwaitDialog<DialogData>()).IsPersonal);
            session.Start();
        }
    }

    [Fact]
    public void Ads_that_must_wait_for_consent_ask_at_the_login_and_start_after_any_answer()
    {
        using var content = new EditedContent();
        // Written before the session is made, because the session gets its configuration from this
        // folder.
        File.WriteAllText(
            content.Folder.PathOf("config/settings/client/adsConsentSettings.json"),
            """{ "UseGoogleAdGDPRProd": true, "TestDevices": ["fish"], "DebugGeography": "EEA" }"""
        );
        using var session = new Session(content: content.Folder, asksForConsent: true);
        var isStarted = session.Get<IAdvertisement>().Initialized;
        session.AwaitDialog<StandInDialogData<bool>>();
        // Thirty frames give ads that wrongly don't wait the chance to start. Checked at once, the
        // flag could be false merely because it is early.
        session.Frames(30);
        Assert.False(isStarted.Value);

        session.Answer(false);
        session.Until(() => isStarted.Value);

        var test = session.Services.Make<GoogleMobileAdsConsent>().GetTestData();
        Assert.Equal(DebugGeography.EEA, test.DebugGeography);
        Assert.Equal(["fish"], test.TestDeviceHashedIds);
    }

    /// <summary>
    /// The status 3 is taken as Authorized, while 7 has no meaning here and falls back to Denied.
    /// Both count as an answer, so the flag is set either way.
    /// </summary>
    [Theory]
    [InlineData(3, ATTrackingManagerAuthorizationStatus.Authorized)]
    [InlineData(7, ATTrackingManagerAuthorizationStatus.Denied)]
    public void An_answer_about_tracking_that_nobody_knows_is_a_no(
        int answer,
        ATTrackingManagerAuthorizationStatus status
    )
    {
        using var manager = new ATTManager();
        manager.OnATTrackingAuthorizationRequested(answer);
        Assert.True(manager.ATTAuthorizationRequested.Value);
        Assert.Equal(status, manager.ATTrackingManagerAuthorizationStatus);
    }
}
