/*
 * Buys products in a running session and checks what the player gains, which notices appear and
 * whether the menus are blocked. A typical test calls Buy, which notes the store's notifications
 * in _heard, answers the till, and then calls Gain, which accepts the delivered orders and
 * compares the balance with the one taken in the constructor. The test framework makes a new
 * instance for each case, so these fields start afresh. Several tests disturb this path by
 * stopping the servers, killing the game or blocking a file. Settings for the store are saved
 * before a start if the store must come up with them.
 */
using System.Reactive;
using System.Reactive.Linq;
using Engine.Hosting;
using Pexa.Meta.Models.Payments;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Payments;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;

namespace Pexa.Meta.Tests.Payments;

public sealed class PurchaseTests : IDisposable
{
    const string Rubies = "rubies_100";
    const int Ruby = 2;

    readonly RecordedNotices _notices = new();
    readonly List<NotificationKind> _heard = [];
    readonly Session _session;
    readonly long _rubiesBefore;

    public PurchaseTests()
    {
        _session = new(_notices.Bind);
        _rubiesBefore = _session.Balance(Ruby);
    }

    public void Dispose() => _session.Dispose();

    /// <summary>
    /// Pay and Defer both emit a value, but a deferred payment brings a notice and no rubies yet.
    /// Cancel completes without a value or a notice, and only Decline is an error.
    /// </summary>
    [Theory]
    [InlineData(TestStoreAnswer.Pay, NotificationKind.OnNext, null, 100)]
    [InlineData(TestStoreAnswer.Cancel, NotificationKind.OnCompleted, null, 0)]
    [InlineData(TestStoreAnswer.Decline, NotificationKind.OnError, "purchase_common_error", 0)]
    [InlineData(TestStoreAnswer.Defer, NotificationKind.OnNext, "deferred_purchase", 0)]
    public void Each_answer_at_the_till_ends_the_purchase(
        TestStoreAnswer answer,
        NotificationKind end,
        string? notice,
        int gain
    )
    {
        Buy();
        Assert.True(_session.IsBlocked());
        _session.Answer(answer);
        _session.Until(() => _heard.Count > 0);

        Assert.Equal(end, _heard[0]);
        // SingleOrDefault gives null when nothing was shown and throws at a second notice, so the
        // cases also rule out duplicates.
        Assert.Equal(notice, _notices.Shown.SingleOrDefault());
        Assert.Equal(gain, Gain());
        Assert.False(_session.IsBlocked());
    }

    [Fact]
    public void A_store_that_cannot_save_the_receipt_sells_nothing()
    {
        var receipts = Path.Combine(DataFolder.Require("outside"), "receipts.json");
        // A folder with the name of the receipts file stands in the way, so the file can't be
        // written.
        Directory.CreateDirectory(receipts);
        Buy();
        _session.Answer(TestStoreAnswer.Pay);
        _session.Until(() => _heard.Count > 0);
        // The tuple is evaluated from left to right, so the block is read before Gain settles the
        // session and could hide it.
        Assert.Equal((NotificationKind.OnError, false, 0), (_heard[0], _session.IsBlocked(), Gain()));

        // With the obstacle gone, the same session must sell again. The gain counts from the start
        // of the test, so 100 also shows that the failed attempt added nothing later.
        Directory.Delete(receipts);
        Buy();
        _session.Answer(TestStoreAnswer.Pay);
        Assert.Equal(100, Gain());
    }

    [Fact]
    public void An_offer_that_cannot_be_noted_sells_nothing_and_frees_the_menus()
    {
        var links = Path.Combine(DataFolder.Require("gamedata"), "linker.dat");
        Directory.CreateDirectory(links);
        BuyOffer();
        // Nothing is awaited or answered here: the error must have come by the time BuyOffer
        // returns, before any till opens.
        Assert.Equal([NotificationKind.OnError], _heard);
        Assert.Equal(["purchase_init_error"], _notices.Shown);
        Assert.False(_session.IsBlocked());

        Directory.Delete(links);
        BuyOffer();
        _session.Answer(TestStoreAnswer.Pay);
        Assert.Equal(100, Gain());

        void BuyOffer() =>
            _session
                .Get<IInAppStore>()
                .Buy(new CommonProduct(1, Rubies), PurchaseSource.Shop)
                .Materialize()
                .Subscribe(heard => _heard.Add(heard.Kind));
    }

    [Fact]
    public void A_double_click_buys_once()
    {
        Buy();
        // The second click comes while the till is still open. One answer must then be enough,
        // with no other till left in the queue.
        Buy();
        _session.Answer(TestStoreAnswer.Pay);

        Assert.Equal(100, Gain());
        Assert.Null(_session.Get<IDialogDataQueue>().CurrentItem.Value);
    }

    [Fact]
    public void A_deferred_payment_arrives_later()
    {
        _session.Get<StandInSettings>().DeferredPaymentSeconds = 0.2f;
        Buy();
        _session.Answer(TestStoreAnswer.Defer);
        // Take(1) ends the sequence at the first confirmation, so that Await has an end to wait
        // for.
        _session.Await(_session.Get<PaymentManager>().PurchaseConfirmed.Take(1));

        Assert.Equal(100, Gain());
    }

    [Fact]
    public void While_one_pass_waits_for_its_payment_none_is_sold_and_the_page_closes_when_it_comes()
    {
        // The second must outlast the two refused attempts and the opening of the last page. With
        // a shorter delay the payment could arrive between them.
        _session.Get<StandInSettings>().DeferredPaymentSeconds = 1;
        var dialogs = _session.OpenMenus().Get<IFandraPassDialogFactory>();
        OpenPage().ButtonPrice.Recorded()[0].Click();
        _session.Answer(TestStoreAnswer.Defer);
        _session.Until(() => _notices.Shown.Count == 1);

        var page = OpenPage();
        page.ButtonPrice.Recorded()[0].Click();
        // The count tells the notices apart: the first comes from the deferred answer, the second
        // and third from the two buttons, whose clicks must not open a till.
        _session.Until(() => _notices.Shown.Count == 2);
        page.ButtonPricePlus.Recorded()[0].Click();
        _session.Until(() => _notices.Shown.Count == 3);
        Assert.All(_notices.Shown, notice => Assert.Equal("deferred_purchase", notice));
        Assert.False(_session.Player.FandraPassSeason.Paid);

        // Recorded before the payment arrives, or the closing would be missed.
        var closed = OpenPage().OnClose.Recorded();
        _session.Until(() => _session.Player.FandraPassSeason.Paid);
        Assert.NotEmpty(closed);

        FandraPassDialogData OpenPage()
        {
            var page = Assert.IsType<FandraPassDialogData>(dialogs.CreatePurchase());
            page.Show();
            return page;
        }
    }

    /// <summary>
    /// With false, the servers are down when the player pays, so only the client can know of the
    /// payment after the crash. With true, the server has stored the receipt before the game is
    /// killed, so the goods must not be booked again.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_crash_after_paying_brings_the_goods_once(bool serverHasBooked)
    {
        Buy();
        if (!serverHasBooked)
            _session.StopServers();
        _session.Answer(TestStoreAnswer.Pay);
        if (serverHasBooked)
        {
            var (server, id) = (_session.Servers.Meta, _session.Player.PlayerId);
            _session.Until(() => server.FindPlayer(id)!.Purchases.Receipts.Count > 0);
        }
        _session.Kill();
        if (!serverHasBooked)
            _session.StartServers();

        _session.Start();
        Assert.Equal(100, Gain());
        // A second start would bring the goods again if the first had left the receipt open.
        _session.Start();
        Assert.Equal(100, Gain());

        // The receipt is closed, so the till opens again.
        Buy();
        _session.Answer(TestStoreAnswer.Pay);
        // Gain counts from the constructor, so 200 is the recovered purchase and this new one.
        Assert.Equal(200, Gain());
    }

    [Fact]
    public void A_purchase_that_lost_the_connection_arrives_with_the_next_one()
    {
        Buy();
        _session.StopServers();
        _session.Answer(TestStoreAnswer.Pay);
        Buy();
        // The first notice belongs to the payment that could not be checked, the second to the
        // purchase tried while offline. Only the paid one is delivered later, hence 100 and not
        // 200.
        Assert.Equal(["purchase_server_connection_error", "connect_server_error"], _notices.Shown);

        _session.StartServers();
        _session.Until(() => _session.IsOnline);
        Assert.Equal(100, Gain());
    }

    [Fact]
    public void A_store_that_is_down_leaves_the_prices_and_the_menus_working()
    {
        new StandInSettings { StoreIsDown = true }.Save();
        _session.Start();
        Buy();

        Assert.Equal(["purchase_init_error"], _notices.Shown);
        Assert.False(_session.IsBlocked());
        Assert.Equal("$0.99", _session.Get<IInAppStore>().GetLocalizedPrice(Rubies));
    }

    [Fact]
    public void A_web_page_that_was_closed_opens_again_and_pays()
    {
        // With this currency the purchase leads to a web page instead of the till. It is saved
        // before Start, which brings up the store with it.
        new StandInSettings { StoreCurrency = "XTS" }.Save();
        _session.Start();
        Buy();
        var first = _session.AwaitDialog<WebViewDialogData>();
        // Another product is refused at once while a page is open, which is the OnError. Closing
        // the page then completes the first purchase, which is the OnCompleted.
        Buy("rubies_550");
        first.Close();
        _session.Get<IDialogDataQueue>().Dequeue(first);
        Assert.Equal([NotificationKind.OnError, NotificationKind.OnCompleted], _heard);

        Buy();
        // The same address means that the unfinished order is taken up again instead of a second
        // one being opened.
        Assert.Equal(first.Url, _session.AwaitDialog<WebViewDialogData>().Url);
        _session.Await(TestPaymentPage.Pay(first.Url));

        Assert.Equal(100, Gain());
        Assert.Contains(NotificationKind.OnNext, _heard);
        Assert.Null(_session.Get<IDialogDataQueue>().CurrentItem.Value);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_web_page_that_the_game_no_longer_shows_still_pays(bool isGameRestarted)
    {
        new StandInSettings { StoreCurrency = "XTS" }.Save();
        _session.Start();
        Buy();
        var closed = _session.AwaitDialog<WebViewDialogData>();
        closed.Close();
        _session.Get<IDialogDataQueue>().Dequeue(closed);
        if (isGameRestarted)
        {
            _session.Kill();
            _session.Start();
        }

        Assert.True(_session.Await(TestPaymentPage.Pay(closed.Url)).Single());
        // Gain accepts only the orders that have arrived, so the test first waits until the
        // server's order has reached the player.
        _session.Until(() => _session.Player.GetUnacceptedOrders().Any());
        Assert.Equal(100, Gain());
    }

    [Fact]
    public void A_web_page_paid_in_place_of_the_open_one_is_not_offered_again()
    {
        new StandInSettings { StoreCurrency = "XTS" }.Save();
        _session.Start();
        Buy();
        var closed = _session.AwaitDialog<WebViewDialogData>();
        closed.Close();
        _session.Get<IDialogDataQueue>().Dequeue(closed);
        Buy("rubies_550");
        _session.AwaitDialog<WebViewDialogData>();

        // The page paid is the one closed earlier, not the one now open. Its order is then used
        // up, so buying the same product again must lead to a new address.
        _session.Await(TestPaymentPage.Pay(closed.Url));
        Assert.Equal(100, Gain());
        Buy();
        Assert.NotEqual(closed.Url, _session.AwaitDialog<WebViewDialogData>().Url);
    }

    [Fact]
    public void Only_a_testers_server_sells_without_a_receipt()
    {
        var store = _session.Services.Make<EditorInAppStore>();
        Assert.Single(_session.Await(store.Buy(Rubies, PurchaseSource.Shop)));
        Assert.Equal(100, Gain());

        // The first sale went through because the server counted as a tester's. Gain has accepted
        // its order, so an order found below could only come from the refused sale.
        _session.Servers.Meta.IsTester = false;
        var refusal = Assert.Throws<InvalidOperationException>(() =>
            _session.Await(store.Buy(Rubies, PurchaseSource.Shop))
        );
        Assert.Equal("Verification failed", refusal.Message);
        Assert.Empty(_notices.Shown);
        Assert.Empty(_session.Player.GetUnacceptedOrders());
    }

    [Fact]
    public void A_subscription_is_active_until_its_days_are_over()
    {
        Buy("ruby_club");
        _session.Answer(TestStoreAnswer.Pay);
        _session.Until(() => _heard.Count > 0);
        _session.Reconnect();

        // The two skips add up to 31 days: the subscription must still run after 29 and be over by
        // then.
        _session.Skip(TimeSpan.FromDays(29));
        Assert.NotNull(_session.Ask(new PaymentsQuery.GetActiveSubscription()));
        _session.Skip(TimeSpan.FromDays(2));
        Assert.Empty(_session.Ask(new PaymentsQuery.GetActiveSubscriptions()));
    }

    [Fact]
    public void The_server_names_the_currency_that_the_player_pays_in() =>
        Assert.Equal("USD", Assert.Single(_session.Run(new PaymentsCommand.GetUserInfo())).Currency);

    /// <summary>
    /// Materialize turns errors and completion into plain values. Without it, an error would be
    /// thrown, as Subscribe is given no handler for it.
    /// </summary>
    void Buy(string product = Rubies) =>
        _session
            .Get<IInAppStore>()
            .Buy(product, PurchaseSource.Shop)
            .Materialize()
            .Subscribe(heard => _heard.Add(heard.Kind));

    /// <summary>
    /// Returns the rubies gained since the constructor, not since the last call. It also changes
    /// the session, because it accepts the waiting orders, and without that delivered goods would
    /// not show in the balance.
    /// </summary>
    long Gain()
    {
        _session.Settle();
        _session.Settle();
        _session.AcceptOrders();
        _session.AssertSamePlayer();
        return _session.Balance(Ruby) - _rubiesBefore;
    }
}
