using Engine.Injection;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Gacha;
using Pexa.Meta.Models.Payments;
using Pexa.Meta.Models.Shop;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Payments;
using Pexa.Meta.State;
using static Pexa.Meta.Tests.SessionEconomy;
using AdPlace = pexaDTO.AdPlace;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.Tests;

public class ShopOperationTests
{
    [Fact]
    public void An_offer_is_paid_at_once_and_delivered_by_its_order()
    {
        using var session = new Session();
        var goldPack = session.Ask(new ShopQuery.GetOfferById(8001))!;

        Buy(session, goldPack, ShopType.CurrenciesShop);
        Assert.Equal((300, 0), (session.Balance(Gold), session.Balance(Ruby)));
        session.AcceptOrders();
        Assert.Equal(800, session.Balance(Gold));
        Assert.Equal(
            "Impossible to buy offer",
            session.Refusal(new ShopCommand.BuyOffer(goldPack, default, ShopType.CurrenciesShop))
        );

        var all = session.Ask(new ShopQuery.GetOffers(ShopType.DailyShop));
        var shards = all.First(offer => offer.Loot.Shards.Count > 0 && Shelf(session).Contains(offer.Id));
        Buy(session, shards, ShopType.DailyShop);
        session.AcceptOrders();
        Assert.Equal(800 - shards.Price!.Amount, session.Balance(Gold));
        Assert.Equal(5, session.Player.GetHeroShardByID(shards.Loot.Shards[0].HeroId)?.Count);
        Assert.Equal([shards.Id], Section(session).OffersList.Where(offer => offer.Bought).Select(offer => offer.Id));
        session.AssertAgrees();
    }

    [Fact]
    public void A_promo_that_the_server_pushes_comes_first_and_is_gone_once_bought()
    {
        using var session = new Session();
        for (var match = 0; match < 3; match++)
            session.Run(new CheatCommand.CheatFinishBattle(1, pexaDTO.PlayerBattleStatus.Lost, 1));
        session.Settle();

        var starter = session.Ask(new ShopQuery.PromoOffers())[0];
        Assert.Equal(9003, starter.Id);
        Buy(session, starter, ShopType.PromoShop);
        session.AcceptOrders();

        Assert.DoesNotContain(session.Ask(new ShopQuery.PromoOffers()), offer => offer.Id == 9003);
        Assert.Throws<InvalidOperationException>(() => session.Ask(new ShopQuery.GeneratePromoOffer(9003)));
        session.AssertAgrees();
    }

    [Fact]
    public void A_refused_code_tells_why_and_does_not_restart_the_game()
    {
        var notices = new RecordedNotices();
        using var session = new Session(notices.Bind);

        session.Run(new ShopCommand.UsePromoCode("welcome"));
        session.AcceptOrders();

        Assert.Equal(
            ["PromoCodeUsedAlready", "PromoCodeExpired", "PromoCodeInvalid", "PromoCode is empty"],
            new[] { "Welcome", "stale", "guess", "" }.Select(code =>
                session.Refusal(new ShopCommand.UsePromoCode(code))
            )
        );
        Assert.Equal(800, session.Balance(Gold));
        Assert.Empty(notices.Shown);
        session.AssertAgrees();
    }

    [Fact]
    public void What_is_claimed_exchanged_and_watched_without_the_server_is_replayed_to_the_same_player()
    {
        using var session = new Session();
        session.StopServers();

        var free = Assert.Single(session.Ask(new FreeOfferQuery.GetAvailableFreeOffers()));
        session.Ask(new FreeOfferCommand.GiveFreeReward(free.Id));
        session.Ask(new FreeOfferCommand.GiveFreeReward(free.Id));
        Assert.Empty(session.Ask(new FreeOfferQuery.GetAvailableFreeOffers()));

        Exchange(Gold, 95);
        Exchange(Gold, 9_000);
        Exchange(Ruby, 5);
        Assert.Equal((395, 70), (session.Balance(Gold), session.Balance(Ruby)));

        while (session.Ask(new AdvertisementQuery.IsDailyAdLimitAvailable(AdPlace.AdShopBonusReward)))
            Watch(session, AdPlace.AdShopBonusReward);
        Assert.Equal(4, session.Balance(Key));

        session.StartServers();
        session.Until(() => session.IsOnline);
        Assert.Equal((70, 4), (session.Balance(Ruby), session.Balance(Key)));
        session.AssertAgrees();

        void Exchange(int type, int amount) =>
            session.Ask(
                new CurrencyCommand.ExchangeCurrency(
                    session.Ask(
                        new CurrencyQuery.AdditionalCurrencyPurchase(
                            new pexaDTO.Currency { Type = type, Amount = amount }
                        )
                    )
                )
            );
    }

    [Fact]
    public void Shelves_are_refilled_for_ads_then_for_rubies_and_each_new_day()
    {
        const AdPlace place = AdPlace.AdShopRefreshDaily;
        using var session = new Session();
        using var service = session.Services.Make<DailyShopRefreshService>();
        var updates = 0;
        service.Initialize();
        service.Update.Subscribe(_ => updates++);

        for (var use = 1; use <= 5; use++)
        {
            var seed = Section(session).Seed;
            Watch(session, place);
            session.Until(() => updates == use);
            Assert.NotEqual(seed, Section(session).Seed);
        }
        Assert.Equal(20, session.Balance(Ruby));
        Assert.False(session.Ask(new AdvertisementQuery.IsCurrencyAdLimitAvailable(place)));
        session.AssertAgrees();

        var due = Section(session).NextRefreshTime.Value;
        session.Skip(TimeSpan.FromDays(1));
        session.Until(() => Section(session).NextRefreshTime.Value > due);
        session.Run(new AdvertisementCommand.RefreshAdsDailyTime([place]));
        Assert.True(session.Ask(new AdvertisementQuery.IsDailyAdLimitAvailable(place)));
        session.AssertAgrees();
    }

    [Fact]
    public void The_first_banner_gives_its_hero_by_the_fifth_roll_and_then_closes()
    {
        using var session = new Session();
        var button = session.Ask(new GachaQuery.GetGachaSettings(1)).RollButtonSettings[0];
        var roll = new GachaCommand.RollGachaCommand(1, button, button.Price);
        IEnumerable<int> Banners() =>
            session
                .Ask(new GachaQuery.GetAllActiveGachaQuery(GachaSortingMode.WeightForModule))
                .Select(banner => Math.Min(banner.Id, 1000));
        Assert.Equal([1, 1000, 2], Banners());

        for (var i = 0; i < 3; i++)
            session.Run(roll);
        Assert.Equal(3, session.Ask(new GachaQuery.GetGachaGuaranteedDropProgress(1))?.CurrentRollsCount);
        Assert.Equal("Not enough currency.", session.Refusal(roll));
        session.Run(new CheatCommand.AddCurrency(Key, 2));
        session.Run(roll);
        session.Run(roll);
        session.AcceptOrders();

        Assert.True(session.Ask(new HeroQuery.IsHeroUnlocked(9)));
        Assert.Equal([1000, 2], Banners());
        Assert.Null(session.Ask(new GachaQuery.GetGachaGuaranteedDropProgress(77)));
        session.AssertAgrees();
    }

    [Fact]
    public void A_roll_that_an_ad_has_paid_for_outlasts_a_new_login_and_is_taken_once()
    {
        using var session = new Session();
        var loot = session.Ask(new AdvertisementQuery.GenerateAdvertisingLoot(AdPlace.AdGacha));
        session.Run(
            new AdvertisementCommand.ConfirmAdvertisement(
                AdPlace.AdGacha,
                new pexaDTO.GachaButton { BannerId = 2, ButtonIndex = 2 },
                loot
            )
        );
        session.Reconnect();

        session.Run(new GachaCommand.RollGachaCommand(session.Player.GachaData.FreeToTake(0)));

        Assert.True(session.Player.GachaData.FreeToTake(0).IsEmpty());
        Assert.Single(session.Player.GetUnacceptedOrders());
        Assert.Equal(3, session.Balance(Key));
        session.AssertAgrees();
    }

    [Fact]
    public void A_purchase_for_money_is_booked_only_when_the_server_believes_it()
    {
        var notices = new RecordedNotices();
        using var session = new Session(services =>
        {
            notices.Bind(services);
            services.Given<IProcessPayloadStrategy>(new TestReceipts()).Preferred();
        });
        var failures = new List<VerificationFailedReason>();
        void Pay(int inApp, string product) =>
            session.Run(
                new PaymentsCommand.MakePurchase(
                    inApp,
                    null,
                    new ProductDataVerification($"t{inApp}", product, null, "USD", 1, default),
                    answer => session.Ask(new PaymentsCommand.CompleteInAppTransaction(answer, true)),
                    failures.Add
                )
            );

        Pay(3, "rubies_100");
        Pay(1, "rubies_100");
        Pay(5, "pass_plus");
        session.AcceptOrders();

        Assert.Equal([VerificationFailedReason.InvalidPurchase], failures);
        Assert.Empty(notices.Shown);
        Assert.Equal(150, session.Balance(Ruby));
        Assert.Equal((true, 10), (session.Player.FandraPassSeason.Paid, session.Player.FandraPassSeason.Level));
        session.AssertAgrees();

        session.Ask(new PaymentsCommand.CompleteInAppTransaction(new(), false));
        session.AssertAgrees();
    }

    static void Buy(Session session, ShopOfferModel offer, ShopType section) =>
        Assert.Single(session.Run(new ShopCommand.BuyOffer(offer, PurchaseSource.Shop, section)));

    static void Watch(Session session, AdPlace place) =>
        session.Run(
            new AdvertisementCommand.ConfirmAdvertisement(
                place,
                session.Ask(new AdvertisementQuery.GenerateAdvertisingLoot(place)),
                LootStorageType.None
            )
        );

    static RefreshableOffers Section(Session session) => session.Player.Shop.GetOffersSection(ShopType.DailyShop);

    static IEnumerable<int> Shelf(Session session) => Section(session).OffersList.Select(offer => offer.Id);

    sealed class TestReceipts : IProcessPayloadStrategy
    {
        public string Execute(ProductDataVerification p) =>
            $$"""{ "pack_id": "{{p.productid}}", "transaction_id": "{{p.transactionID}}" }""";
    }
}
