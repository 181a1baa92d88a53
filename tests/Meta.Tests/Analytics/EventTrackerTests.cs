/*
 * Checks which receiver hears of installs, ads, purchases and referral links, and in what form. A
 * Session runs the game, and the tests answer its dialogs for ads, payments and consent. Events
 * for the game's server are read back with Reported, while the outside services leave JSON lines
 * in files of the "outside" folder, which Received or a plain file read picks up. Work goes on
 * over several frames, so a test waits with Until or Settle before it looks.
 */
using System.Globalization;
using Engine.Hosting;
using Newtonsoft.Json.Linq;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.Platform.Advertising;
using Pexa.Meta.Platform.EventTracker;
using Pexa.Meta.Platform.Payments;
using Pexa.Meta.PresentationModels;
using Pexa.Platform.Outside;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.Tests.Analytics;

public sealed class EventTrackerTests
{
    [Fact]
    public void An_install_an_ad_and_a_purchase_reach_each_receiver_once()
    {
        using var session = new Session();
        var ads = session.Get<IAdvertisement>();
        // An ad is not ready at once, so showing it has to wait for this.
        session.Until(() => ads.CanShowVideo(AdPlace.AdGacha));
        var isOver = false;
        using var video = ads.TryShowVideo(AdPlace.AdGacha).Subscribe(_ => isOver = true);
        session.AwaitDialog<TestAdData>();
        session.Answer(true);
        session.Until(() => isOver);

        // The flag is used again for the purchase; left true, it would end the next wait
        // immediately.
        isOver = false;
        using var purchase = session
            .Get<IInAppStore>()
            .Buy("rubies_100", PurchaseSource.Shop)
            .Subscribe(_ => isOver = true);
        session.Answer(TestStoreAnswer.Pay);
        session.Until(() => isOver);
        session.Settle();
        // Starting once more would reveal an install that is reported at every start; the list
        // below allows it once.
        session.Start();

        var watched = Assert.Single(session.Reported("REWARDED_VIDEO_AD"));
        Assert.Equal("AdGacha", (string?)watched["placement"]);
        Assert.True((bool)watched["get"]!);
        Assert.All(
            ["AD_STATUS", "YARVIK_AD_REVENUE", "YARVIK_PURCHASE"],
            etype => Assert.Single(session.Reported(etype))
        );
        // One purchase is logged in two stages, and their order counts.
        Assert.Equal(["init", "process"], session.Reported("CLIENT_BUY_EVENT").Select(e => (string?)e["reason"]));
        // The receivers get different shares: attribution and analytics hear of the ad,
        // attribution and social of the purchase, and only analytics of the install.
        Assert.Equal(["af_ad_revenue", "af_purchase"], Received("attribution"));
        Assert.Equal(["install", "ad_impression"], Received("analytics"));
        Assert.Equal(["purchase"], Received("social"));
    }

    [Fact]
    public void A_campaign_and_a_referral_link_are_heard_once_consent_is_settled()
    {
        using var session = new Session(asksForConsent: true);
        var settings = session.Get<StandInSettings>();
        // Campaign and link are set before the consent question is answered, because the answer is
        // what lets them through.
        settings.InstallCampaign = "fish-week";
        settings.OpeningLink = "deep_link_sub1=7&deep_link_sub2=MOON";
        var service = (TestAttribution)session.Get<IAttribution>();
        IReadOnlyDictionary<string, object>? link = null;
        using var _ = session.Get<PexaAppsFlyer>().AppOpenAttribution.Subscribe(values => link = values);
        Assert.False(service.CollectsTcfData);

        // Even a refusal settles the question: the link arrives and CollectsTcfData becomes true.
        session.Answer(false);
        session.Until(() => link != null);

        Assert.True(service.CollectsTcfData);
        // The link's first sub-value becomes the player id and its second the world.
        Assert.Equal("7", link![PexaAppsFlyer.DEEP_LINK_PLAYER_ID_KEY]);
        Assert.Equal("MOON", link[PexaAppsFlyer.DEEP_LINK_WORLD_KEY]);
        Assert.Contains("fish-week", File.ReadAllText(Path.Combine(DataFolder.Require("outside"), "analytics.jsonl")));

        var world = session.Get<AppsFlyerEventTracker>().OnUpdateCustomerWorld;
        Assert.Equal("LOCAL", world.Value);
        // The world is published in capitals, and a change reaches the tracker's value without
        // another call.
        session.Get<IReactiveWorldContainer>().World = "moon";
        Assert.Equal("MOON", world.Value);
    }

    [Fact]
    public void Revenue_keeps_its_point_where_numbers_have_a_comma()
    {
        using var session = new Session();
        var multipliers = session.Get<IRevenueMultiplierProvider>();
        var usual = CultureInfo.CurrentCulture;
        // This culture writes a decimal comma, so formatting by the current culture would give
        // "3,493".
        CultureInfo.CurrentCulture = new CultureInfo("")
        {
            NumberFormat = new() { NumberDecimalSeparator = ",", NumberGroupSeparator = "." },
        };
        try
        {
            // 4.99 times 0.7 is 3.493; the string must keep the point.
            Assert.Equal("3.493", multipliers.GetAdRevenueMultipliedPriceString(4.99m, PaymentSystemType.GooglePlay));
        }
        finally
        {
            // Restored even if the assertion fails, so that code running later on this thread does
            // not inherit the comma.
            CultureInfo.CurrentCulture = usual;
        }
    }

    [Fact]
    public void A_price_that_the_store_gives_as_a_text_alone_is_reported_all_the_same()
    {
        using var session = new Session();
        // The numeric price is 0, so the 12 in the file can only come from the text "US$12".
        session.Get<FacebookHandler>().TrackEventPurchase(new("pass", ProductType.Consumable, "US$12", 0, "USD"));

        Assert.Contains("12", File.ReadAllText(Path.Combine(DataFolder.Require("outside"), "social.jsonl")));
    }

    /// <summary>
    /// Returns event names in file order, which lets the tests compare the order of sending as well
    /// as the number.
    /// </summary>
    static IEnumerable<string?> Received(string service) =>
        File.ReadLines(Path.Combine(DataFolder.Require("outside"), $"{service}.jsonl"))
            .Select(line => (string?)JObject.Parse(line)["name"]);
}
