/*
 * Drives a client and its server through matches, purchases, claims and season changes, cuts one
 * side off at awkward moments, and compares the two players afterwards. NewSession starts the
 * sessions at one fixed time, and HonestPlayer supplies the habits, split into those that work
 * offline and those that need the server. AssertSamePlayer compares the two sides as they stand;
 * PlayerDifferences compares against a snapshot taken earlier, for changes made while the servers
 * were down. The client takes in answers when frames run, so a test that blocks without frames can
 * end the game after the server has acted but before the client knows.
 */
using Kestro.Utils;
using Pexa.Meta.Models;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Payments;
using Pexa.Meta.State;
using static Pexa.Meta.PresentationModels.CurrencyConstants;

namespace Pexa.Meta.Tests;

/// <summary>Client and server each calculate the result of an operation. Whatever happens between them, they must end
/// with the same player.</summary>
public sealed class AgreementTests
{
    /// <summary>
    /// Sixteen hours remain until midnight UTC, and the first-hour test skips one of them: 15
    /// matches of 4 minutes. The day is early enough in its season that 28 days later the next one
    /// is running.
    /// </summary>
    static readonly DateTimeOffset EarlyInASeason = new(2040, 1, 16, 8, 0, 0, TimeSpan.Zero);

    [Fact]
    public void A_first_hour_and_a_change_of_season()
    {
        // Created before the session, so errors logged during its start count as well.
        using var errors = new LoggedErrors();
        using var session = NewSession();
        var player = new HonestPlayer(session);

        for (var match = 0; match < 15; match++)
        {
            // Wins fall on matches 0, 3, 6, 9 and 12, arcade on 4, 9 and 14, so arcade sees both a
            // win and defeats.
            player.PlayMatch(wins: match % 3 == 0, queue: match % 5 == 4 ? "arcade" : "blitz");
            session.Skip(TimeSpan.FromMinutes(4));
            session.AssertSamePlayer("a match");
            // Comparing after each habit, and not once per match, lets the message name the habit
            // that split the two sides.
            foreach (var habit in player.OfflineHabits.Concat(player.OnlineHabits))
            {
                habit();
                session.AssertSamePlayer(habit.Method.Name);
            }
        }
        Assert.True(session.Player.ToDto().Heroes.Count >= 4);
        Assert.True(session.Player.PlayerProgress.Story.Level >= 3);
        Assert.True(session.Ask(new PrestigeQuery.IsPrestigeFeatureUnlocked()));

        // Clears the orders earned so far, so that the one found after the change of season comes
        // from the old pass.
        session.AcceptOrders();
        var oldSeason = session.Player.FandraPassSeason.Id;
        session.Skip(TimeSpan.FromDays(28));
        player.GreetNewDay();
        session.AssertSamePlayer("midnight");
        Assert.Equal(oldSeason + 1, session.Player.FandraPassSeason.Id);
        Assert.Single(session.Player.GetUnacceptedOrders(AssetsChangeReason.FandraPassReward));

        session.AcceptOrders();
        player.PlayMatch(wins: true);
        session.AssertSamePlayer("the first match of the new season");
        Assert.Empty(errors.Lines);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_rich_player_in_a_hurry_while_the_server_comes_and_goes(int seed)
    {
        var notices = new RecordedNotices();
        using var session = NewSession(notices);
        var player = new HonestPlayer(session, seed);
        // Enough of each coin that the randomly picked habits can keep spending.
        foreach (var coin in (int[])[GOLD, RUBY, TOKENS, GACHA1, GACHA2])
            session.Run(new CheatCommand.AddCurrency(coin, 5000));
        session.Run(new FandraPassCommand.BuyFandraPassCommand(Plus: true));

        for (var day = 0; day < 4; day++)
        {
            player.PlayMatch(wins: true);
            Repeat(30, [.. player.OfflineHabits, .. player.OnlineHabits]);
            session.AssertSamePlayer("a spell online");

            // Ids noted before the servers stop tell orders the client already had from those
            // handed out on reconnecting. A known order that is missing on one side still counts
            // as a difference.
            var known = session.Player.GetUnacceptedOrders().Select(order => order.Id).ToHashSet();
            session.StopServers();
            Repeat(20, player.OfflineHabits);
            // Taken before the servers return, so it holds what the client worked out alone, and
            // the server must arrive at the same result.
            var away = session.Player;
            session.StartServers();
            session.Until(() => session.IsOnline);
            var stored = session.ServerPlayer;
            // Orders for which the client had no room arrive only now.
            stored.PendingOrders.Orders.RemoveAll(order => !known.Contains(order.Id));
            Assert.Empty(Servers.PlayerDifferences.Between(away.ToDto(), stored));

            session.Skip(TimeSpan.FromDays(1));
            player.GreetNewDay();
        }
        Assert.Empty(notices.Shown);

        void Repeat(int times, Action[] habits)
        {
            // Any picks one of the habits and the second pair of brackets runs it. The seed given
            // to HonestPlayer sets the picks.
            for (var i = 0; i < times; i++)
                player.Any(habits)();
        }
    }

    [Fact]
    public void A_push_that_crosses_a_claim_does_not_offer_the_quest_again()
    {
        using var session = NewSession();
        var quests = session.Player.QuestData.GetQuests(QuestType.DAILY_QUEST).Where(quest => !quest.Premium).ToList();
        // Adding the full condition as progress completes the quest, so the claim below finds all
        // of them ready.
        foreach (var quest in quests)
            session.Run(
                new CheatCommand.AddQuestProgress(quest.Id, session.Ask(new QuestsQuery.GetQuestCondition(quest.Id)))
            );
        session.Settle();
        var claimed = new List<int>();
        // Subscribing records the current count first, hence the leading 0. If a late push put
        // back an older player, the list would step down, for example 0, 1, 2, 1, and not match.
        using var _ = session
            .Get<PlayerState>()
            .Observe(me => quests.Count(quest => me.IsQuestClaimed(quest.Id)))
            .Subscribe(claimed.Add);

        session.Ask(new QuestsCommand.ClaimAllQuestRewards(QuestType.DAILY_QUEST, LootStorageType.None));

        session.AssertSamePlayer();
        Assert.Equal([0, 1, 2, 3], claimed);
    }

    [Fact]
    public void A_change_that_crosses_the_result_of_a_match_is_not_lost_on_the_client()
    {
        using var session = NewSession();
        var me = session.Player.PlayerId;
        session.Settle();

        var match = session.Servers.Meta.Matches.Open("blitz", "Training", [me]);
        // The server books the match while the client runs no frame, so the name is changed on a
        // player that lacks the result. Both changes must survive.
        match.Enter(me);
        match.Leave(me);
        session.Ask(new AccountCommand.ChangeNameCommand("Wobble"));

        session.AssertSamePlayer();
        Assert.Equal("Wobble", session.Player.ToDto().DisplayName);
    }

    [Fact]
    public void A_hero_wears_the_next_skin_though_the_game_dies_before_the_answer()
    {
        using var session = NewSession();
        var pip = session.Ask(new HeroQuery.GetHeroUnitById(1));
        var stored = session.ServerPlayer;

        session.Ask(new HeroCommand.LevelUpHero(pip, session.Ask(new HeroQuery.GetHeroLevelUpReward(pip)))).Subscribe();
        // Blocks without running frames: the server stores the new level, but its answer cannot
        // reach the client before the kill.
        SpinWait.SpinUntil(
            () => !stored.Equals(session.Servers.Meta.FindPlayer(stored.PlayerId)),
            TimeSpan.FromMinutes(1)
        );
        session.Kill();
        session.Start();

        Assert.Equal(1, session.Player.GetHeroById(1)!.Value.Customization.SkinId);
    }

    [Fact]
    public void A_claim_that_crosses_the_end_of_its_season_is_neither_refused_nor_paid_twice()
    {
        var notices = new RecordedNotices();
        using var session = NewSession(notices);
        // Puts 300 points on the pass, so that the old season has rewards left to claim.
        session.Grant(
            new()
            {
                Points =
                {
                    new pexaDTO.RoadmapPoints { Type = (int)RoadmapType.RM_FANDRA_PASS, Amount = 300 },
                },
            }
        );
        session.Settle();
        var before = session.Player;

        // The server has begun the new season, and the client has not heard of it yet.
        session.Servers.Meta.Clock.Advance(TimeSpan.FromDays(28));
        // Sent directly, this request makes the server deal with the new season before the claim
        // for the old one arrives.
        session.Send(MSP.Request.GET_PLAYER, new pexaDTO.GetPlayerRequest());
        session.Run(new FandraPassCommand.ClaimReward(claimAll: true, claimInfiniteReward: false));
        session.Reconnect();

        Assert.Empty(notices.Shown);
        // The late claim pays no gold itself. The rewards come as the one order below, so they are
        // neither lost nor doubled.
        Assert.Equal(before.GetCurrencyAmountByType(GOLD), session.Balance(GOLD));
        Assert.Single(session.Player.GetUnacceptedOrders(AssetsChangeReason.FandraPassReward));
    }

    [Fact]
    public void Orders_beyond_the_free_slots_wait_on_the_server()
    {
        using var session = NewSession();
        session.Run(new CheatCommand.AddCurrency(RUBY, 1000));
        var gold = session.Balance(GOLD);

        // An offer costs 50 rubies and gives 500 gold, so 14 of them take 700 of the 1000 rubies
        // and leave none refused for lack of money.
        for (var i = 0; i < 14; i++)
            session.Run(GoldForRubies(session));
        // Accepting frees slots, and orders held back on the server move into them, so one round
        // is not enough.
        while (session.Player.HasUnacceptedOrders())
        {
            session.AcceptOrders();
            session.AssertSamePlayer();
        }

        Assert.Equal(gold + 14 * 500, session.Balance(GOLD));
    }

    [Fact]
    public void A_look_and_a_claim_made_without_the_server_outlive_a_crash_and_count_once()
    {
        using var session = NewSession();
        var player = new HonestPlayer(session);
        session.Run(new CheatCommand.AddStylePoints(100));
        var before = session.Player;

        session.StopServers();
        player.DressUp();
        player.ClaimRoadmap();
        var away = session.Player;
        session.Kill();
        session.StartServers();
        // The first start brings back the offline changes; the second would show them being
        // applied twice.
        for (var start = 0; start < 2; start++)
        {
            session.Start();
            Assert.Empty(Servers.PlayerDifferences.Between(away.ToDto(), session.Player.ToDto()));
            session.Kill();
        }

        // Guards the test itself: had dressing up or claiming done nothing, the comparisons above
        // would pass without proving anything.
        Assert.True(away.GetCurrencyAmountByType(GOLD) > before.GetCurrencyAmountByType(GOLD));
        Assert.True(away.Heroes(0) != before.Heroes(0));
    }

    [Theory]
    [InlineData("game")]
    [InlineData("server")]
    public void A_purchase_is_paid_and_delivered_once_or_not_at_all_whenever_one_side_dies(string side)
    {
        using var session = NewSession(new RecordedNotices());
        var player = new HonestPlayer(session);
        session.Run(new CheatCommand.AddCurrency(RUBY, 1000));
        var start = session.Player;
        // The moments move forward through a purchase: sent, booked on the server unseen by the
        // client, answered, accepted, and accepted on the server unseen by the client.
        Action[] moments =
        [
            () => StartBuying(),
            () => WaitForTheServer(StartBuying),
            () => session.Run(GoldForRubies(session)),
            () =>
            {
                session.Run(GoldForRubies(session));
                session.AcceptOrders();
            },
            () =>
            {
                session.Run(GoldForRubies(session));
                WaitForTheServer(session.AcceptOrders);
            },
        ];

        foreach (var moment in moments)
        {
            moment();
            if (side == "game")
            {
                session.Kill();
            }
            else
            {
                session.StopServers();
                session.StartServers();
            }
            session.Start();
            session.AcceptOrders();

            session.AssertSamePlayer();
            // Holds after every crash: 500 gold gained stands against 50 rubies spent, so neither
            // payment nor delivery can happen alone.
            Assert.Equal(-10 * Gained(RUBY), Gained(GOLD));
        }
        // The first purchase may be lost with the side that dies, while the other four have
        // reached the server: 2000 to 2500 gold.
        Assert.InRange(Gained(GOLD), 4 * 500, 5 * 500);

        long Gained(int coin) => session.Balance(coin) - start.GetCurrencyAmountByType(coin);

        // The empty error handler lets a purchase fail when its side dies, without failing the
        // test.
        void StartBuying() => session.Ask(GoldForRubies(session)).Subscribe(_ => { }, _ => { });

        // No frame runs meanwhile, so the client never sees the answer.
        void WaitForTheServer(Action action)
        {
            // Read before the action starts; read later, it might already hold the change, and the
            // wait would run into its limit.
            var stored = session.ServerPlayer;
            action();
            Assert.True(
                SpinWait.SpinUntil(
                    () => !stored.Equals(session.Servers.Meta.FindPlayer(stored.PlayerId)),
                    TimeSpan.FromMinutes(1)
                )
            );
        }
    }

    static ShopCommand.BuyOffer GoldForRubies(Session session)
    {
        // The offer is fetched anew for every purchase, and Single throws unless exactly one has
        // this id.
        var offer = session
            .Ask(new ShopQuery.GetOffers(pexaDTO.ShopType.CurrenciesShop))
            .Single(offer => offer.Id == 8001);
        return new ShopCommand.BuyOffer(offer, PurchaseSource.Shop, pexaDTO.ShopType.CurrenciesShop);
    }

    /// <summary>Starts a session at a fixed time, so that no midnight falls into a test.</summary>
    static Session NewSession(RecordedNotices? notices = null)
    {
        // Left unconnected until the clock is set, because the first login would otherwise create
        // the player at another date.
        var session = new Session(notices == null ? null : notices.Bind, connect: false);
        session.Servers.Meta.Clock.Set(EarlyInASeason);
        session.Start();
        return session;
    }
}
