/*
 * Tests changes to the player that are made while the server is away or busy, or that it refuses.
 * Such changes are applied to the client's player at once and go into a queue that is kept in
 * files; the queue is replayed on the server when the connection allows it. The tests stop
 * servers, quit the game or tamper with files in between, then compare the client's player with
 * the server's. What they guard is that a change arrives once, is neither lost nor doubled, and
 * that a queue which can not be used does not keep the player out.
 */
using Engine.Hosting;
using Google.Protobuf.WellKnownTypes;
using Kestro.Networking;
using Kestro.Offline.Queue;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform;
using Pexa.Meta.State;
using Pexa.Platform;
using Pexa.Servers;

namespace Pexa.Meta.Tests;

public class OfflineChangesTests
{
    readonly RecordedNotices _notices = new();

    static void Rename(Session session, string name) => session.Ask(new AccountCommand.ChangeNameCommand(name));

    static void SetVariable(Session session, string name) =>
        session.Get<IServerVariablesHolder>().SetVariable(name, "1");

    /// <summary>
    /// Gives an order to a player who has none yet, so the first entry is the new one. The
    /// reconnect makes the client fetch the player and with it the order.
    /// </summary>
    static long GiveOrder(Session session)
    {
        session.Send(MSP.Request.CHEAT_PENDING_ORDER, new Int32Value { Value = 1 });
        session.Reconnect();
        return session.ServerPlayer.PendingOrders.Orders[0].Id;
    }

    [Fact]
    public void Changes_without_a_server_outlive_the_game_and_arrive_once()
    {
        using var session = new Session(_notices.Bind);
        var order = GiveOrder(session);
        var before = session.ServerPlayer.Currencies;
        session.StopServers();
        Rename(session, "Wobble");
        SetVariable(session, "t1");
        session.Run(new AccountCommand.AcceptOrder(order));
        // The client's own forecast with the server down. It must differ from the amounts before,
        // or the comparison at the end could not tell whether the order was counted.
        var expected = DtoConverter.ToDto(session.Player).Currencies;
        Assert.NotEqual(before, expected);
        session.Quit();

        // The files as a kill leaves them when the server has replayed the queue and its answer is still on the way.
        var queue = Directory
            .GetFiles(Path.GetDirectoryName(UnacceptedRequestStorageFactory.QueueFilePath)!)
            .ToDictionary(path => path, File.ReadAllBytes);
        session.StartServers();
        session.Start();
        session.Quit();
        // Putting the old queue back makes the client send changes that the server has already
        // carried out. The order must not be paid out a second time, so the currencies still have
        // to match the forecast.
        foreach (var (path, bytes) in queue)
            File.WriteAllBytes(path, bytes);
        session.Start();

        Assert.Equal("Wobble", session.Player.GetDisplayName());
        Assert.True(session.Get<IServerVariablesHolder>().GetVariableBool("t1"));
        Assert.Equal(expected, DtoConverter.ToDto(session.Player).Currencies);
        Assert.Equal(0, session.Get<IOfflineRequestQueue>().Size());
        Assert.Empty(_notices.Shown);
    }

    [Fact]
    public void Changes_of_a_player_who_is_gone_are_not_the_next_ones()
    {
        using var session = new Session(_notices.Bind);
        SetVariable(session, "t1");
        session.Settle();
        session.StopServers();
        SetVariable(session, "t2");
        session.Quit();
        // With server and client both stopped, the server forgets the player while the device
        // still holds the queued t2. The pattern also takes files whose names only begin like the
        // players' file.
        foreach (var file in Directory.GetFiles(DataFolder.Require("servers"), $"{LocalServers.PlayersFileName}*"))
            File.Delete(file);

        session.StartServers();
        session.Start();
        SetVariable(session, "t3");
        session.Settle();
        // The additional start shows that t3 was stored for the new player, and that t2 does not
        // turn up with a later connection either.
        session.Start();

        Assert.Equal(["t3"], session.ServerPlayer.Vars.Keys);
        Assert.True(session.Get<IServerVariablesHolder>().GetVariableBool("t3"));
        Assert.Empty(_notices.Shown);
    }

    [Fact]
    public void A_purchase_that_either_side_does_not_live_through_is_paid_and_given_or_neither()
    {
        const int ruby = 2,
            price = 50,
            goldOffer = 8001,
            attempts = 6;
        using var session = new Session(_notices.Bind);
        session.Send(
            MSP.Request.CHEAT_CURRENCIES,
            new pexaDTO.CheatCurrencies
            {
                Currencies =
                {
                    new pexaDTO.Currency { Type = ruby, Amount = 1000 },
                },
            }
        );
        long Rubies() => session.ServerPlayer.Currencies.Single(one => one.Type == ruby).Amount;
        // Read after the gift of rubies and before the first purchase, so the difference at the
        // end is due to the purchases alone.
        var before = Rubies();
        var buy = new pexaDTO.BuyShopOfferRequest
        {
            ShopType = pexaDTO.ShopType.CurrenciesShop,
            OfferId = goldOffer,
            Price =
            {
                new pexaDTO.Currency { Type = ruby, Amount = price },
            },
        };
        Assert.True(session.Send(MSP.Request.BUY_SHOP_OFFER, buy).success);

        for (var attempt = 1; attempt < attempts; attempt++)
        {
            // The answer is not awaited: the restart below is meant to cut the purchase short at
            // different points.
            session.Get<IARPCExecutor>().Execute<pexaDTO.ShopOfferBuyResult>(MSP.Request.BUY_SHOP_OFFER, buy);
            // Integer division comes first, so the five attempts wait 0, 5, 5, 10 and 10
            // milliseconds. On the second and fourth the servers go down as well as the client.
            Thread.Sleep(attempt / 2 * 5);
            if (attempt % 2 == 0)
            {
                session.StopServers();
                session.StartServers();
            }
            session.Start();
        }

        var orders = session.ServerPlayer.PendingOrders.Orders.Count;
        Assert.InRange(orders, 1, attempts);
        // How many purchases get through depends on timing, so only the balance is fixed: four
        // orders, for example, must have cost 4 * 50 = 200 rubies.
        Assert.Equal(before - orders * price, Rubies());
    }

    [Fact]
    public void A_change_while_the_player_is_being_fetched_is_neither_undone_nor_lost()
    {
        using var session = new Session(_notices.Bind);
        session.Get<IConnectionRestarter>().RestartConnection("Again", false);
        // Stops in the middle of the fetch, when the server's answer may still hold the old name.
        // It must not overwrite the rename made now.
        session.Until(() => session.Get<PexaNetworkChain>().GetCurrentStateType() == typeof(GetPlayerNetworkState));
        Rename(session, "Wobble");
        session.Until(() => session.IsOnline);
        // A further change shows that the queue still works after the rename was merged with the
        // fetched player.
        SetVariable(session, "t1");

        Assert.Equal("Wobble", session.Player.GetDisplayName());
        Assert.Equal("Wobble", session.ServerPlayer.DisplayName);
        Assert.Contains("t1", session.ServerPlayer.Vars.Keys);
    }

    [Fact]
    public void A_change_at_the_end_of_a_match_does_not_overtake_those_made_during_it()
    {
        Action? atTheEnd = null;
        using var session = new Session(services =>
        {
            _notices.Bind(services);
            var pocket = new DarkPocket();
            // The variable is read when the match ends, not when the handler is added. It is still
            // null while the session starts, so an exit at that point does nothing.
            pocket.Exited += () => atTheEnd?.Invoke();
            services.Given(pocket).AsInterfaces().AndSelf().Preferred();
        });
        atTheEnd = () => SetVariable(session, "t2");

        // Leaving the block closes the pocket and sets t2 from the exit handler, while t1 is still
        // waiting to be sent. Both have to arrive, and no notice may tell of a refused order.
        using (new DarkPocketAutoExit(session.Get<DarkPocket>(), "Fight"))
            SetVariable(session, "t1");

        Assert.Equal(["t1", "t2"], session.ServerPlayer.Vars.Keys.Order());
        Assert.Empty(_notices.Shown);
    }

    [Fact]
    public void A_queued_change_waits_for_the_request_that_changes_the_player()
    {
        using var session = new Session(_notices.Bind);
        // Not awaited, so the request is still on its way when the variable is set. The queued
        // change has to follow it and must not collide with it.
        session
            .Get<IARPCExecutor>()
            .Execute<quibDTO.PendingOrders>(MSP.Request.CHEAT_PENDING_ORDER, new Int32Value { Value = 1 });
        SetVariable(session, "t1");

        Assert.Equal(0, session.Get<IOfflineRequestQueue>().Size());
        Assert.Contains("t1", session.ServerPlayer.Vars.Keys);
    }

    [Fact]
    public void A_match_result_that_crosses_an_accepted_order_leaves_it_accepted()
    {
        using var session = new Session(_notices.Bind);
        var order = GiveOrder(session);
        // The copy is taken before the order is accepted, so the result brings back an outdated
        // player in which it is still open. The added order is news that the client must take
        // over.
        var result = new pexaDTO.PvpBattleResult { UpdatedPlayer = session.ServerPlayer.Clone() };
        result.UpdatedPlayer.PendingOrders.Orders.Add(new quibDTO.Order { Id = order + 1 });

        session.Run(new AccountCommand.AcceptOrder(order));
        var accepted = session.Player;
        session.Ask(new CoreCommand.SetBattleResult(result));

        Assert.Equal([order + 1], session.Player.GetUnacceptedOrders().Select(one => one.Id));
        // Taking the result as it stands would undo what the order gave; the amounts have to
        // remain those after the acceptance.
        Assert.Equal(accepted.ToDto().Currencies, session.Player.ToDto().Currencies);
        session.AssertSamePlayer();
        Assert.Empty(_notices.Shown);
    }

    [Fact]
    public void A_change_behind_a_refused_queue_still_arrives()
    {
        using var session = new Session(_notices.Bind);
        SetVariable(session, "t1");
        SetVariable(session, "t2");
        session.Settle();
        // Empties the queue as a refusal would, although the server has already carried out t1 and
        // t2. The change that follows must still count as new there and not as one of those.
        session.Get<IOfflineRequestQueue>().Clear();
        SetVariable(session, "t3");
        session.Start();

        Assert.Equal(["t1", "t2", "t3"], session.ServerPlayer.Vars.Keys.Order());
    }

    [Fact]
    public void A_queue_that_the_server_refuses_is_dropped_and_the_game_goes_on_from_the_server()
    {
        using var session = new Session(_notices.Bind);
        var notOwned = new pexaDTO.ChooseHeroRequest { HeroId = 10 };
        // Committed directly to the queue, so the request for a hero the player does not own gets
        // as far as the server, which refuses it.
        session.Get<IOfflineModificationCommitter>().Commit(MSP.Request.CHOOSE_HERO, notOwned, session.Player);
        SetVariable(session, "t1");
        session.Settle();
        Assert.Equal(["UnrecoverableOfflineRequestError"], _notices.Shown);

        _notices.Confirm();
        // A frame has to pass before the wait, because the old connection may still count as
        // online until the restart has begun.
        session.Frames();
        session.Until(() => session.IsOnline);
        Rename(session, "Wobble");
        Assert.Equal("Wobble", session.ServerPlayer.DisplayName);
    }

    [Fact]
    public void A_match_result_behind_a_refused_queue_brings_the_servers_player()
    {
        using var session = new Session(_notices.Bind);
        var notOwned = new pexaDTO.ChooseHeroRequest { HeroId = 10 };
        session.Get<IOfflineModificationCommitter>().Commit(MSP.Request.CHOOSE_HERO, notOwned, session.Player);
        // Shown on the client at once but stuck behind the refused request, so the server never
        // gets the name.
        Rename(session, "Wobble");
        session.Settle();
        Assert.NotEmpty(_notices.Shown);
        Assert.NotEqual("Wobble", session.ServerPlayer.DisplayName);

        // The queue can no longer be replayed on top of the result, so the client has to give up
        // its own name and take over the server's player.
        session.Ask(new CoreCommand.SetBattleResult(new() { UpdatedPlayer = session.ServerPlayer.Clone() }));
        session.Until(() => session.Player.GetDisplayName() == session.ServerPlayer.DisplayName);
    }

    [Theory]
    [InlineData("requests.dat")]
    [InlineData("requests.hash")]
    public void A_damaged_queue_is_set_aside_and_the_player_gets_in(string file)
    {
        // Tests that run beside this one lose changes, too.
        var thread = Environment.CurrentManagedThreadId;
        var losses = 0;
        // The event is shared by all tests in the process. A loss counts when it is raised on this
        // test's thread, which is the one that drives the session.
        void Count() => losses += Environment.CurrentManagedThreadId == thread ? 1 : 0;
        ValidatingFileBinaryIo.Lost += Count;
        using var session = new Session(_notices.Bind);
        session.StopServers();
        Rename(session, "Wobble");
        session.Quit();
        // Either file is enough: added text makes the data and its hash disagree, so the queue
        // fails its check at the next start.
        File.AppendAllText(PexaPathsUtil.GameDataCombine("User", "Offline", file), "\nAAAA\nAAAA\n");

        session.StartServers();
        session.Start();
        ValidatingFileBinaryIo.Lost -= Count;
        Rename(session, "Bobble");

        // The damage is reported once, and the queue is kept under another name instead of being
        // deleted. The rename made after it shows that the new queue works.
        Assert.Equal(1, losses);
        Assert.True(File.Exists($"{UnacceptedRequestStorageFactory.QueueFilePath}.damaged"));
        Assert.Equal("Bobble", session.ServerPlayer.DisplayName);
    }
}
