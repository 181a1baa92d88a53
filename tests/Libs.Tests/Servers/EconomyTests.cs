/*
 * Plays the economy of a local server as one player, Pip: match pay, quests, offers, ads,
 * purchases and the payment page. Requests go out through Ask, Do and Try, pushed events are read
 * with Event and TakeEvents, and Pip.Stored shows what the server keeps. Rewards can wait as
 * pending orders, so balances are compared after AcceptOrders. The tests move Server.Clock by hand
 * to reach another day, week or season.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Microsoft.Data.Sqlite;
using Pexa.Meta.Network;
using Pexa.Server.Dto;
using Pexa.Servers;
using pexaDTO;
using static Pexa.Meta.Network.MSP.Request;

namespace Kestro.Tests;

public sealed class EconomyTests : ServerTest
{
    /// <summary>
    /// Each report carries two kills, so the kills in the statistics tell how many rounds were
    /// counted: two rounds make 4.
    /// </summary>
    static RoundResult Round(long playerId, bool isLast, bool isPassed) =>
        new()
        {
            Last = isLast,
            PlayerStats =
            {
                new PlayerStats
                {
                    PlayerId = playerId,
                    IsPassed = isPassed,
                    BaseFightCounters = new() { Kills = 2 },
                },
            },
        };

    [Fact]
    public void A_match_pays_once_and_tells_the_old_quests_before_the_new()
    {
        Assert.Equal("Training", Server.Matches.PickLevel("blitz", [Pip.Id]));
        var match = Server.Matches.Open("arcade", "Coin Cup", [Pip.Id]);
        // Earlier events are dropped here, so the check after the first round sees only what that
        // round caused.
        Pip.TakeEvents();
        match.Report(Round(Pip.Id, isLast: false, isPassed: true));
        Assert.Empty(Pip.TakeEvents());

        match.Report(Round(Pip.Id, isLast: true, isPassed: true));
        // A repeated last report and a later Leave must change nothing, or the statistics would
        // show more than one match and 4 kills.
        match.Report(Round(Pip.Id, isLast: true, isPassed: true));
        match.Leave(Pip.Id);
        // The same question gave Training before the match; one finished match moves the player
        // on.
        Assert.Equal("First Tumble", Server.Matches.PickLevel("blitz", [Pip.Id]));
        var result = Pip.Event<PvpBattleResult>(MSP.Event.PVP_BATTLE_RESULT_EVENT);
        var quests = Pip.Event<QuestData>(MSP.Event.QUEST_REFRESH_EVENT);
        Assert.Empty(Pip.TakeEvents());
        // The result still holds the quest at progress 0 and the refresh event holds it at 1, so
        // the client can show the step from old to new.
        Assert.Equal(
            (PlayerBattleStatus.Won, 0, 1),
            (result.Status, result.UpdatedPlayer.QuestData.Quests[0].Progress, quests.Quests[0].Progress)
        );
        var statistics = Pip.Ask<pexaDTO.SocialProfile>(
            GET_SOCIAL_PROFILE,
            new Int64Value { Value = Pip.Id }
        ).Statistic;
        Assert.Equal(
            new SocialProfileStatistic
            {
                Matches = 1,
                Victories = 1,
                Kills = 4,
            },
            statistics
        );

        // The arcade's tickets come once a day.
        Server.Matches.Open("arcade", "Coin Cup", [Pip.Id]).Report(Round(Pip.Id, isLast: false, isPassed: false));
        Pip.AcceptOrders();
        // 440 is 300 at the start, 100 for the win and 40 for the second match, which pays without
        // a Leave because its round was not passed.
        Assert.Equal((440, 5), (Balance(Gold), Balance(5)));
    }

    [Fact]
    public void Who_leaves_is_paid_for_the_rounds_that_they_have_played()
    {
        Server.Matches.Open("blitz", "Coin Cup", [Pip.Id]).Leave(Pip.Id);
        Pip.AcceptOrders();
        // Leaving before any round leaves the gold at 300. The same exit after one passed round
        // brings 40.
        var before = Balance(Gold);

        var match = Server.Matches.Open("blitz", "Coin Cup", [Pip.Id]);
        match.Report(Round(Pip.Id, isLast: false, isPassed: true));
        match.Leave(Pip.Id);
        Pip.AcceptOrders();

        Assert.Equal((300, 340), (before, Balance(Gold)));
    }

    [Fact]
    public void The_training_counts_once_it_has_been_left_by_who_had_got_into_it()
    {
        // Leaving without Enter does not count as having had the training, and neither does Enter
        // alone below. Only the Leave that follows an Enter moves the player on.
        Server.Matches.Open("blitz", "Training", [Pip.Id]).Leave(Pip.Id);
        Assert.Equal("Training", Server.Matches.PickLevel("blitz", [Pip.Id]));

        var match = Server.Matches.Open("blitz", "Training", [Pip.Id]);
        match.Enter(Pip.Id);
        Assert.Equal("Training", Server.Matches.PickLevel("blitz", [Pip.Id]));
        match.Leave(Pip.Id);
        // The second Leave must be ignored: the training pays its 100 once and counts as one game.
        match.Leave(Pip.Id);
        Pip.AcceptOrders();

        Assert.Equal("First Tumble", Server.Matches.PickLevel("blitz", [Pip.Id]));
        Assert.Equal((400, "1", 1), (Balance(Gold), Pip.Stored.Vars["TTRF"], Pip.Stored.BattleData.NumberOfGames));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_comes_back_after_leaving_gets_as_much_as_if_they_had_stayed(bool hasPlayedBefore)
    {
        var match = Server.Matches.Open("blitz", "Coin Cup", [Pip.Id]);
        if (hasPlayedBefore)
            match.Report(Round(Pip.Id, isLast: false, isPassed: true));
        match.Leave(Pip.Id);
        Pip.AcceptOrders();
        Assert.Equal(hasPlayedBefore ? 340 : 300, Balance(Gold));

        // What was paid on leaving is taken off the final pay. With an earlier round it is 40 and
        // then 60, without one 0 and then 100, so both cases end at 300 + 100 = 400.
        match.Report(Round(Pip.Id, isLast: true, isPassed: true));
        match.Report(Round(Pip.Id, isLast: true, isPassed: true));
        match.Leave(Pip.Id);
        Pip.AcceptOrders();

        Assert.Equal(400, Balance(Gold));
        var battles = Pip.Stored.BattleData;
        // The early exit must not stay behind as a second game or as a loss, since the match was
        // won in the end.
        Assert.Equal((1, 0), (battles.NumberOfGames, battles.LoseStreak));
    }

    [Fact]
    public void Rounds_played_before_the_server_was_killed_are_paid_once_at_its_next_start()
    {
        Server.Matches.Open("blitz", "Coin Cup", [Pip.Id]).Report(Round(Pip.Id, isLast: false, isPassed: true));
        var killed = Directory.CreateDirectory(Box.PathOf("killed")).FullName;
        // Copying the files while the server runs gives the state that a kill would leave, with no
        // orderly shutdown. The pattern also takes the files beside meta.db, in which SQLite can
        // keep its latest writes.
        foreach (var file in Directory.GetFiles(Box.PathOf(""), "meta.db*"))
            File.Copy(file, Path.Combine(killed, Path.GetFileName(file)));

        // Both starts use the same folder. The first one books the order for the unfinished match,
        // and the second must find it paid and add no other.
        for (var start = 0; start < 2; start++)
        {
            using var next = new LocalServers(killed, balancerPort: 0);
            Assert.Single(next.Meta.FindPlayer(Pip.Id)!.PendingOrders.Orders);
        }
    }

    [Fact]
    public void A_match_that_ends_on_a_full_disk_is_paid_once_there_is_room()
    {
        var told = 0;
        Server.DiskFull += () => told++;
        var tries = 0;
        // Holding the gate over both calls keeps anything else that needs it from coming between
        // them, so the second change is queued behind the first.
        lock (Server.Gate)
        {
            MatchResults.Change(
                Server,
                Pip.Id,
                call =>
                {
                    MatchResults.Book(call, new MatchRecord("blitz", "Coin Cup", 1), MatchOutcome.Won, round: 1);
                    // The booking is made before the throw, so a failed try must be undone
                    // completely. Tries one and two fail with SQLite's code for a full disk, and
                    // the third goes through.
                    if (++tries < 3)
                        throw new SqliteException("the disk is full", 13);
                }
            );
            // This change depends on the one before it. It must wait until the match is booked,
            // and the noted count of 1 instead of 0 proves that it did.
            MatchResults.Change(
                Server,
                Pip.Id,
                call => call.Player.Vars["gamesBefore"] = $"{call.Player.BattleData.NumberOfGames}"
            );
        }
        // The server has reported the full disk, and nothing of the failed booking is visible in
        // the stored player.
        Assert.Equal((1, 0), (told, Pip.Stored.BattleData.NumberOfGames));

        // The retry comes by itself, so the test waits for the mark left by the second change,
        // which is the last to run.
        Box.Until(() => Pip.Stored.Vars.ContainsKey("gamesBefore"));
        Pip.AcceptOrders();
        // Three tries still pay a single win, 300 + 100, and two failures raise DiskFull only
        // once.
        Assert.Equal((3, 1, "1", 400), (tries, told, Pip.Stored.Vars["gamesBefore"], Balance(Gold)));
    }

    [Fact]
    public void A_new_player_gets_through_the_first_chapter_and_gains_three_heroes()
    {
        for (var i = 0; i < 2; i++)
            Server.Matches.Open("blitz", "Training", [Pip.Id]).Report(Round(Pip.Id, isLast: true, isPassed: false));
        // Accepting the pay of the two matches first provides for the 100 gold of the level up
        // below.
        Pip.AcceptOrders();
        var hero = Pip.Ask<LevelUpHeroResponse>(
            LEVEL_UP_HERO,
            new LevelUpHeroRequest
            {
                HeroId = 1,
                NewLevel = 2,
                Currencies = { Amount(Gold, 100) },
            }
        ).Hero;
        Assert.Equal((2, 12, 0), (hero.Level, hero.Cards, hero.Customization.SkinId));
        Pip.Do(
            APPLY_HERO_STYLE,
            new ApplyHeroStyleRequest
            {
                HeroId = 1,
                Customization = new() { SkinId = 1, HairColor = 22 },
            }
        );
        Pip.Do(CLAIM_ORTELL_PATH_REWARD, new ClaimOrtellPathRewardRequest { All = true });
        foreach (var quest in (int[])[1011, 1012, 1013, 1014, 1014])
            Pip.Do(QUEST_CLAIM_REWARD, new Int32Value { Value = quest });
        Pip.Do(CLAIM_STORY_REWARD, new ClaimStoryRewardRequest { SingleReward = 1 });
        Assert.Equal((2, 4), (Pip.Stored.PlayerProgress.Story.Level, Pip.Stored.PlayerProgress.Story.Points));

        var roll = new RollGachaRequest
        {
            Button = new() { BannerId = 1 },
            Price = { Amount(Key, 1) },
        };
        // A roll costs one key, so two more are bought for rubies before rolling starts. Five
        // rolls go through and the sixth is refused.
        Pip.Do(
            EXCHANGE_CURRENCY,
            new CurrencyExchangeRequest { NeededCurrency = { Amount(Key, 2) }, Price = { Amount(Ruby, 40) } }
        );
        for (var i = 0; i < 5; i++)
            Pip.Do(ROLL_GACHA, roll);
        Assert.Equal((int)RequestErrorCode.InvalidGachaRequest, Pip.Try(ROLL_GACHA, roll));
        Pip.AcceptOrders();
        // Assert.Subset takes the larger set first, so these four heroes must be among the
        // player's own, and further ones are allowed.
        Assert.Subset(Pip.Stored.Heroes.Select(own => own.Id).ToHashSet(), new HashSet<int> { 1, 2, 3, 9 });
    }

    [Fact]
    public void Limits_of_ads_hold_until_the_next_day()
    {
        var gift = new ConfirmAdRequest { Place = AdPlace.AdShopBonusReward };
        var refresh = new RefreshAdRequest { Place = { gift.Place } };
        for (var i = 0; i < 3; i++)
            Pip.Do(CONFIRM_AD, gift);
        Assert.Equal(4, Balance(Key));
        // A refresh on the same day must not reset the count, so the fourth gift is still refused.
        Pip.Do(REFRESH_AD, refresh);
        Assert.Equal((int)RequestErrorCode.InvalidAdOffer, Pip.Try(CONFIRM_AD, gift));

        // Twelve hours are enough to reach the next day of the server, so the limit follows the
        // calendar and not a span of 24 hours.
        Server.Clock.Advance(TimeSpan.FromHours(12));
        Pip.Do(REFRESH_AD, refresh);
        Pip.Do(CONFIRM_AD, gift);
    }

    [Fact]
    public void An_offer_of_the_shelf_is_bought_once_and_an_ad_refills_the_shelf()
    {
        var shelf = Pip.Stored.Shop.Offers.Single(section => section.ShopType == (int)ShopType.SkinUpgradesShop);
        var buy = new BuyShopOfferRequest
        {
            ShopType = ShopType.SkinUpgradesShop,
            OfferId = 7012,
            Price = { Amount(Ruby, 30) },
            NextRefreshTime = shelf.NextRefreshTime,
        };
        Pip.Do(BUY_SHOP_OFFER, buy);
        // Asking for the offers again must not put the bought one back on sale, as the error of
        // the next line shows.
        Pip.Do(REFRESH_OFFERS);
        Assert.Equal((int)RequestErrorCode.OfferBought, Pip.Try(BUY_SHOP_OFFER, buy));
        Pip.AcceptOrders();
        Pip.Do(
            LEVEL_UP_HERO,
            new LevelUpHeroRequest
            {
                HeroId = 1,
                NewLevel = 2,
                Currencies = { Amount(Gold, 100) },
            }
        );
        Assert.Equal((300, 10), (Balance(Gold), Pip.Stored.Heroes[0].Cards));

        // The ad fills the shelf before its time. Afterwards 7013 has to be on offer and not
        // bought.
        Pip.Do(CONFIRM_AD, new ConfirmAdRequest { Place = AdPlace.AdShopRefreshSkinUpgrades });
        Assert.Contains(
            Pip.Ask<Shop>(REFRESH_OFFERS).Offers.SelectMany(section => section.Offers),
            offer => offer is { Id: 7013, Bought: false }
        );
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_won_since_the_shelf_was_filled_is_no_longer_sold(bool isPending)
    {
        // The flag is set before the cheat requests below, which stand in for winning the item.
        Server.IsTester = true;
        var shelf = Pip.Stored.Shop.Offers.Single(section => section.ShopType == (int)ShopType.DailyShop);
        var slot = shelf.Offers.First(slot => slot.Offer.Loot.Customizations.Count > 0);
        // In the pending case the item still lies in an order and is not yet owned, but it must
        // block the sale just the same.
        Pip.Do(CHEAT_CHARGE_LOOT, new CheatChargeLootRequest { Loot = slot.Offer.Loot, Pending = isPending });
        // With plenty of both currencies, the refusal cannot come from a lack of money.
        var purse = new Loot { Currencies = { Amount(Gold, 1000), Amount(Ruby, 1000) } };
        Pip.Do(CHEAT_CHARGE_LOOT, new CheatChargeLootRequest { Loot = purse });

        var buy = new BuyShopOfferRequest
        {
            ShopType = ShopType.DailyShop,
            OfferId = slot.Id,
            Price = { slot.Offer.Price },
            NextRefreshTime = shelf.NextRefreshTime,
        };
        Assert.Equal((int)RequestErrorCode.InvalidShopOffer, Pip.Try(BUY_SHOP_OFFER, buy));
        // 1050 is the 50 rubies from before and the 1000 added, so the refused purchase took
        // nothing.
        Assert.Equal(1050, Balance(Ruby));
    }

    [Fact]
    public void A_finished_quest_is_paid_when_its_day_is_over()
    {
        Pip.GetPlayer();
        var quest = Pip.Stored.QuestData.Quests.First(quest => quest is { Type: Quest.Types.QuestType.DailyQuest });
        // The ad completes the quest, but its reward is deliberately left unclaimed before the day
        // changes.
        Pip.Do(CONFIRM_AD, new ConfirmAdRequest { Place = AdPlace.AdQuestSkip, QuestId = quest.Id });
        Pip.TakeEvents();

        Server.Clock.Advance(TimeSpan.FromDays(1));
        Pip.Do(REFRESH_QUESTS);
        Assert.Single(Pip.Event<quibDTO.PendingOrdersAppeared>(MSP.Event.PENDING_ORDERS_APPEARED).NewOrders);
        // Neither a second refresh nor a login may pay the quest again: the gold rises once, from
        // 300 to 350.
        Pip.Do(REFRESH_QUESTS);
        Pip.GetPlayer();
        Pip.AcceptOrders();
        Assert.Equal((350, 100), (Balance(Gold), Pip.Stored.FandraPassSeason.Points));
    }

    [Fact]
    public void A_clock_that_once_ran_ahead_holds_up_neither_the_shop_nor_the_ads()
    {
        Server.Clock.Advance(TimeSpan.FromDays(400));
        // Touching the player at the far date makes the server work with refresh times more than a
        // year ahead, and the three ads use up that day's limit.
        Pip.GetPlayer();
        for (var i = 0; i < 3; i++)
            Pip.Do(CONFIRM_AD, new ConfirmAdRequest { Place = AdPlace.AdShopBonusReward });
        Server.Clock.Advance(TimeSpan.FromDays(-400));

        var player = Pip.GetPlayer();
        var tomorrow = new DateTimeOffset(2024, 1, 11, 0, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();
        // Back at the true time, those far refresh times must be replaced by the coming midnight
        // in UTC, or the shop would stand still for 400 days.
        Assert.All(player.Shop.Offers, section => Assert.Equal(tomorrow, section.NextRefreshTime.Value));
        Assert.Equal(tomorrow, player.PlayerProgress.PrestigeTokenClaimedNextRefreshTime.Value);
        // The ads used up on the future day no longer count, so another one is accepted.
        Pip.Do(CONFIRM_AD, new ConfirmAdRequest { Place = AdPlace.AdShopBonusReward });
    }

    [Fact]
    public void Orders_beyond_the_clients_room_wait_and_are_pushed_when_they_fit()
    {
        Server.IsTester = true;
        var orders = Pip.Ask<quibDTO.PendingOrders>(CHEAT_PENDING_ORDER, new Int32Value { Value = 13 }).Orders;
        // Thirteen orders are asked for but only twelve are handed out. The last one waits until
        // AcceptOrders has made room and then arrives as an event with a higher id.
        Assert.Equal(12, orders.Count);
        Pip.AcceptOrders();
        Assert.True(
            Pip.Event<quibDTO.PendingOrdersAppeared>(MSP.Event.PENDING_ORDERS_APPEARED).NewOrders.Single().Id
                > orders[^1].Id
        );
        // 1600 is 300 and 13 times 100, so the order that waited is paid as well.
        Assert.Equal(1600, Balance(Gold));
    }

    [Fact]
    public void A_receipt_is_granted_once_and_a_subscription_pays_every_day_of_its_thirty()
    {
        var club = new MakePurchaseRequest
        {
            PurchaseId = 6,
            Data = """{"pack_id":"ruby_club","transaction_id":"a"}""",
        };
        Assert.Single(Pip.Ask<MakePurchaseResponse>(MAKE_PURCHASE, club).Orders);
        // The same transaction brings no second order, but the answer still carries the current
        // pass, so a client that missed the first answer gets its state. The same receipt from
        // another player is an error.
        var again = Pip.Ask<MakePurchaseResponse>(MAKE_PURCHASE, club);
        Assert.Empty(again.Orders);
        Assert.Equal(Pip.Stored.FandraPassSeason, again.PurchaseDependent.FandraPassSeason);
        Assert.Equal((int)RequestErrorCode.PurchaseIsNotValid, LogIn("other").Create().Try(MAKE_PURCHASE, club));

        var start = Balance(Ruby);
        (int DaysLater, int DaysPaid)[] logins = [(0, 1), (1, 2), (0, 2), (20, 22), (60, 30), (1, 30)];
        // Days later counts from the previous login, days paid from the purchase, at 20 rubies a
        // day. A second login on the same day adds nothing, the 20 missed days are paid in full (2
        // + 20 = 22), and after 60 more the total stops at 30.
        foreach (var (daysLater, daysPaid) in logins)
        {
            Server.Clock.Advance(TimeSpan.FromDays(daysLater));
            Pip.GetPlayer();
            Pip.AcceptOrders();
            Assert.Equal(start + 20 * daysPaid, Balance(Ruby));
        }
    }

    [Fact]
    public void A_paid_pass_is_back_when_a_clock_that_was_seasons_ahead_is_set_right()
    {
        Pip.Ask<MakePurchaseResponse>(
            MAKE_PURCHASE,
            new MakePurchaseRequest { PurchaseId = 4, Data = """{"pack_id":"pass","transaction_id":"a"}""" }
        );
        var season = Pip.Stored.FandraPassSeason.Id;

        Server.Clock.Advance(TimeSpan.FromDays(90));
        // Ninety days ahead another season runs, for which nothing was paid.
        Assert.False(Pip.GetPlayer().FandraPassSeason.Paid);
        Server.Clock.Advance(TimeSpan.FromDays(-90));

        // The payment has to be remembered with its season, so that turning the clock back brings
        // it out again. GetPlayer runs first, and so Stored is read after the server has updated
        // it.
        Assert.Equal((season, true), (Pip.GetPlayer().FandraPassSeason.Id, Pip.Stored.FandraPassSeason.Paid));
    }

    [Fact]
    public void A_pass_that_is_paid_for_a_second_time_comes_as_rubies()
    {
        var rubies = Balance(Ruby);

        Pip.Ask<MakePurchaseResponse>(
            MAKE_PURCHASE,
            new MakePurchaseRequest { PurchaseId = 5, Data = """{"pack_id":"pass_plus","transaction_id":"a"}""" }
        );
        // The transaction id must differ from the first one, since a repeated id would be taken
        // for the same purchase and bring nothing.
        Pip.Ask<MakePurchaseResponse>(
            MAKE_PURCHASE,
            new MakePurchaseRequest { PurchaseId = 4, Data = """{"pack_id":"pass","transaction_id":"b"}""" }
        );
        Pip.AcceptOrders();

        Assert.Equal(rubies + 550, Balance(Ruby));
    }

    [Fact]
    public async Task The_payment_page_pays_once_and_only_when_it_is_posted()
    {
        var url = PageOf(purchase: 5);
        PageOf(purchase: 3); // must not close the first
        // Without this, a proxy set on the machine could catch the requests meant for the local
        // server.
        using var browser = new HttpClient(new HttpClientHandler { UseProxy = false });
        var cancellation = TestContext.Current.CancellationToken;
        // Fetching the page only shows it. The pass must still be unpaid afterwards, because
        // browsers may load an address more than once.
        Assert.Contains("no money", await browser.GetStringAsync(url, cancellation));
        Assert.False(Pip.Stored.FandraPassSeason.Paid);

        Assert.True((await browser.PostAsync(url, null, cancellation)).IsSuccessStatusCode);
        // The payment is used up by the first post, so posting again fails instead of paying
        // twice.
        Assert.False((await browser.PostAsync(url, null, cancellation)).IsSuccessStatusCode);
        // The purchase is completed outside Pip's connection, so the result reaches the player as
        // a pushed event.
        var season = Pip.Event<MakePurchaseResponse>(
            MSP.Event.EXTERNAL_PURCHASE_COMPLETE_EVENT
        ).PurchaseDependent.FandraPassSeason;
        Assert.Equal((true, 10), (season.Paid, season.Level));

        // Each call creates a payment of its own and returns the address of its page.
        string PageOf(int purchase)
        {
            var payment = new UmoneyPayment.UMoneyPaymentCreateRequest { PurchaseId = purchase };
            return Pip.Ask<UmoneyPayment.UmoneyPaymentCreateResponse>(UMONEY_CREATE_PAYMENT, payment).ConfirmationUrl;
        }
    }

    [Fact]
    public void A_player_who_stays_online_is_told_of_the_next_weeks_promo()
    {
        Server.Clock.Advance(TimeSpan.FromDays(7));
        // Pip sends no request after the clock moves, so the server has to push the new offers by
        // itself. Their order is checked too.
        Assert.Equal(
            [9001, 9002, 9004, 10002],
            Pip.Event<PromoOffers>(MSP.Event.PROMO_OFFERS_UPDATE_EVENT).Offers.Select(promo => promo.Id)
        );
    }
}
