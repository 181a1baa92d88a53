/*
 * Tests how the client gets into the game, stays connected and reacts when the server, the network
 * or the disk fails. A Session holds the client's services and the local balancer and meta
 * servers; time moves on for the client when a test runs Frames, Settle, Skip or Until.
 * RecordedNotices takes the place of the messages to the player, and Confirm presses their button,
 * which is what lets a restart go on. A restart builds new services, so anything fetched with Get
 * before it belongs to the old game. Small nested fakes stand in for the disk, a store and the
 * choice between accounts.
 */
using System.Net;
using System.Reactive.Linq;
using Engine.Injection;
using Google.Protobuf.WellKnownTypes;
using Kestro.GamingService;
using Kestro.KeyChain;
using Kestro.Networking;
using Kestro.Utils;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform;
using Pexa.Meta.Platform.Ab;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.Platform.Common;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;
using Pexa.Platform;
using Pexa.Servers;
using Quorl;

namespace Pexa.Meta.Tests;

public class ConnectionTests
{
    /// <summary>
    /// The test framework makes a new instance of the class for each test, so the list starts out
    /// empty.
    /// </summary>
    readonly RecordedNotices _notices = new();

    [Fact]
    public void A_server_of_somebody_else_is_not_told_the_login()
    {
        Session session = null!;
        var isTrusted = true;
        // Bind reads the session variable, which is assigned only after the constructor has
        // returned. Without connect: false the start, and Bind with it, would come too early.
        using var _ = session = new Session(Bind, connect: false);
        session.Start();
        isTrusted = false;
        session.Get<IConnectionRestarter>().RestartConnection("The server has changed hands", false);
        session.Frames(300);
        Assert.False(session.IsOnline);
        // The server may notice the lost connection later than the client, so this is waited for
        // and not asserted at once.
        session.Until(() => !session.Servers.Meta.Online.Any());

        // The same server lets the player in once it is trusted again, which shows that trust
        // alone kept the client out.
        isTrusted = true;
        session.Reconnect();

        // IsServerTrusted reads the captured variable whenever it is called, so changing isTrusted
        // takes effect at the next attempt without binding anew.
        void Bind(Container services) =>
            services
                .Given(
                    new SessionOptions(session.Servers.Balancer.Address, IsTester: true)
                    {
                        IsServerTrusted = () => Observable.Return(isTrusted),
                    }
                )
                .Preferred();
    }

    [Fact]
    public void An_empty_folder_gives_a_new_player_and_the_next_start_the_same_one()
    {
        using var session = new Session(_notices.Bind);
        var id = session.Player.PlayerId;
        Assert.True(session.Get<PexaNetworkChain>().IsChainValid());
        Assert.Equal("Tester", session.Player.GetDisplayName());
        Assert.Equal("Tester", session.ServerPlayer.DisplayName);

        // The second start has to find the player saved by the first and must not ask the server
        // for another.
        session.Start();

        Assert.Equal(id, session.Player.PlayerId);
        Assert.Empty(_notices.Shown);
    }

    [Fact]
    public void One_failed_attempt_is_silent_and_the_second_offers_a_restart()
    {
        using var session = new Session(_notices.Bind);
        // The servers are back before the client tries again, so its first new attempt succeeds
        // and the player sees nothing.
        session.StopServers();
        session.StartServers();
        session.Until(() => session.IsOnline);
        Assert.Empty(_notices.Shown);

        var first = session.Services;
        session.StopServers();
        session.Until(() => _notices.Shown.Count > 0);
        // 3600 further frames with the servers down must add no second notice: the client waits
        // for the player's decision.
        session.Frames(60 * 60);
        Assert.Equal(["ClientTimeout"], _notices.Shown);

        // The servers have to be up before the notice is confirmed, or the restart would fail in
        // its turn. The new services show that the game was really started afresh and did not just
        // reconnect.
        session.StartServers();
        _notices.Confirm();
        session.Until(() => session.IsOnline);
        Assert.NotSame(first, session.Services);
    }

    [Fact]
    public void A_ban_ends_the_connection_and_shuts_the_door()
    {
        using var session = new Session(_notices.Bind);
        session.Servers.Meta.Ban(session.Player.PlayerId, "Too good");
        session.Until(() => _notices.Shown.Count == 1);
        Assert.False(session.IsOnline);

        // Confirming leads to another attempt, which is refused for the same reason. After that
        // the chain has no current state and the long run of frames brings no third notice, so a
        // banned client does not keep knocking.
        _notices.Confirm();
        session.Until(() => _notices.Shown.Count == 2);
        session.Frames(60 * 60);
        Assert.Equal(["Too good", "Too good"], _notices.Shown);
        Assert.Null(session.Get<PexaNetworkChain>().GetCurrentStateType());
    }

    [Fact]
    public void Another_world_wipes_the_device()
    {
        using var session = new Session(_notices.Bind);
        // Saved at once, so that the entry is on the device before the restart and its absence
        // later is due to the wipe.
        session.Get<PlayerPrefsBase>().SetInt("old", 1, saveNow: true);
        session.Servers.Balancer.World = "moon";
        session.Get<IConnectionRestarter>().RestartConnection("Moved", false);
        session.Until(() => _notices.Shown.Contains("server_changed"));

        _notices.Confirm();
        session.Until(() => session.IsOnline);

        Assert.False(session.Get<PlayerPrefsBase>().HasKey("old"));
        // The balancer says "moon", but the container holds the name in capitals.
        Assert.Equal("MOON", session.Get<IWorldContainer>().World);
    }

    [Fact]
    public void A_world_that_the_balancer_refuses_is_forgotten()
    {
        using var session = new Session(_notices.Bind);
        Assert.True(session.Get<IWorldContainer>().Registered);
        using var balancer = new HttpListener();
        var address = $"http://127.0.0.1:{BalancerServer.FreePort()}";
        balancer.Prefixes.Add($"{address}/");
        balancer.Start();
        // Runs up to its first await, so the listener is already waiting when the download is
        // started. It answers a single request.
        _ = Refuse();
        var settings = session.Get<IServerSettingsProvider>().Settings;
        // The settings name the balancer by a key; changing the address behind the key sends the
        // next download to the listener above.
        settings.Servers[settings.Balancer] = address;

        session.Get<INetworkBalancerManager>().Download();
        session.Until(() => _notices.Shown.Count > 0);

        Assert.False(session.Get<IWorldContainer>().Registered);

        async Task Refuse()
        {
            var response = (await balancer.GetContextAsync()).Response;
            response.StatusCode = 400;
            response.Close("""{"ErrorMessage": "Invalid world name: LOCAL"}"""u8.ToArray(), willBlock: true);
        }
    }

    [Fact]
    public void The_way_into_the_game_goes_on_when_the_world_can_not_be_saved()
    {
        // The setter must swallow the storage error and keep the name in memory, or the player
        // could not get into the game.
        var world = new WorldContainer(new FullDisk()) { World = "moon" };
        Assert.Equal("MOON", world.World);
    }

    [Fact]
    public void Signing_in_works_when_the_token_can_not_be_saved()
    {
        using var session = new Session();
        var events = new QuorlIdEventsProvider();
        using var service = new QuorlIdGameService(
            events,
            session.Get<ISecondaryGameService>(),
            session.Get<INonRemovableStorage>(),
            new QuorlIdRefreshTokenStorage(new FullDisk(), session.Get<IAppSettings<QuorlIdSettings>>()),
            session.Get<PlayerPrefsBase>(),
            session.Get<IApplicationEventsHolder>()
        );
        GamingService.AuthStatus? outcome = null;
        service.authorize(status => outcome = status, new GamingSettingsInfo(), preferSilent: false);

        // The outcome is checked right after this call with no frame in between, so the whole
        // sign-in, including the failed saving of the token, has to finish inside it.
        events.SetResult(QuorlIdResult.Success(new QuorlIdToken { atk = "a", rtk = "r" }));

        Assert.Equal(GamingService.AuthStatus.Successful, outcome);
    }

    [Fact]
    public void An_installation_gets_no_id_that_can_not_be_saved()
    {
        var guid = new GuidContainer(new FullDisk());
        // The second attempt proves that the first left no unsaved id in memory. Handing one out
        // would give the installation a different id after the next start.
        for (var attempt = 0; attempt < 2; attempt++)
            Assert.Throws<IOException>(() => guid.Guid);
    }

    [Fact]
    public void A_change_of_the_player_blocks_until_its_own_answer_and_refuses_a_second()
    {
        using var session = new Session(_notices.Bind);
        var sender = session.Get<INetworkRequestsSender<MSP.Request>>();
        var blocks = session.Get<IUIBlockerDataQueue>().CurrentItem;
        var ends = new List<string>();
        // Notes the blocker as it is at the moment of the answer, which shows whether the block is
        // lifted before or after the callback.
        void Note(NetworkEvent e) => ends.Add($"{e.cmd} {e.errorCode} {blocks.Value?.BlockReason}");

        sender.send(MSP.Request.GET_VAR, new StringValue { Value = "x" }, Note);
        sender.send(MSP.Request.CHEAT_PENDING_ORDER, new Int32Value { Value = 1 }, Note);
        sender.send(MSP.Request.REFRESH_QUESTS, new Empty(), Note);
        // Even the refused request is not answered from inside send, so a caller may rely on its
        // callback coming later.
        Assert.Empty(ends);
        session.Until(() => ends.Count == 3);

        // The blocking request finds its own block already lifted when its answer arrives. The
        // read passes while the block is up, and the second change is turned away with -101. The
        // answers are sorted because their order is not under test.
        Assert.Equal(
            [
                "cheat_pending_order 0 ",
                "get_var 0 Request - CHEAT_PENDING_ORDER",
                "refresh_quests -101 Request - CHEAT_PENDING_ORDER",
            ],
            ends.Order()
        );
        Assert.Empty(session.Get<INetworkConnectionRequestState>().StateChangeQuery);
    }

    [Fact]
    public void During_a_match_only_what_does_not_block_goes_out()
    {
        using var session = new Session(_notices.Bind);
        using (new DarkPocketAutoExit(session.Get<DarkPocket>(), "Fight"))
        {
            // Reading a variable changes nothing and may go out during a match, while a request
            // that blocks the interface is denied by the client itself.
            Assert.True(session.Send(MSP.Request.GET_VAR, new StringValue { Value = "x" }).success);
            Assert.True(session.Send(MSP.Request.REFRESH_QUESTS, new Empty()).isClientRequestDenied);
        }
    }

    [Fact]
    public void A_failure_that_nobody_expects_completes_the_call_and_offers_a_restart()
    {
        using var session = new Session(_notices.Bind);
        var executor = session.Get<IARPCExecutor>();

        // An unexpected failure reaches the caller as a sequence that completes without a value,
        // not as an exception; the player learns of it from the notice. The second call shows the
        // general notice, the first one named after its error.
        Assert.Empty(
            session.Await(
                executor.Execute<pexaDTO.UsePromoCodeResponse>(
                    MSP.Request.USE_PROMO_CODE,
                    new StringValue { Value = "NO" }
                )
            )
        );
        Assert.Empty(session.Await(executor.Execute<Empty>(MSP.Request.GET_VAR, new StringValue { Value = "x" })));

        Assert.Equal(["PromoCodeInvalid", "Error"], _notices.Shown);
    }

    [Fact]
    public void Timers_run_by_the_clock_of_the_server()
    {
        using var session = new Session();
        var due = session.Get<IServerTimeProvider>().getCurrentServerDateTime().AddHours(5);
        var calls = 0;
        session.Get<IPexaTimeDispatcher>().CallDelegateAtAsObservable(due).Subscribe(_ => calls++);
        // Disposed at once, so this timer must not run; the count below would otherwise reach 2.
        session.Get<IPexaTimeDispatcher>().CallDelegateAtAsObservable(due).Subscribe(_ => calls++).Dispose();

        // The timers are due after five hours. Four hours are too early, and the two that follow
        // pass the due time at six.
        session.Skip(TimeSpan.FromHours(4));
        Assert.Equal(0, calls);
        session.Skip(TimeSpan.FromHours(2));
        Assert.Equal(1, calls);
    }

    [Fact]
    public void Settings_of_the_account_reach_the_server()
    {
        using var session = new Session();
        var storage = session.Get<IKeyRoutingVariableStorage>();
        storage.SetValue("lang", "de");
        storage.SetValue("fps", 3);
        session.Get<IAudioGameSettings>().SetVolume(VolumeType.Music, 35);
        // Save is what sends the collected values. Only account settings travel: the language and
        // the music volume reach the server as text, while "fps" stays on the device.
        storage.Save();

        var stored = session.ServerPlayer.Settings.Settings;
        Assert.DoesNotContain("fps", stored.Keys);
        Assert.Equal(("de", "35"), (stored["lang"], stored["musv"]));
        Assert.Equal("de", session.Player.GetSettings()["lang"]);
    }

    [Fact]
    public void A_link_that_the_server_refuses_wipes_nothing_and_the_choice_comes_again()
    {
        var choice = new ChoosesAStranger();
        using var session = new Session(services => services.Given(choice).AsInterfaces().Preferred());

        session.Reconnect();

        // The first offer ends in a refused link and the second in keeping the current player. Had
        // the wipe come before the server's consent, the device would have lost a player it could
        // not replace.
        Assert.Equal(2, choice.Offers);
        Assert.False(choice.HasWiped);
    }

    /// <summary>Chooses the other player when first asked, and keeps the current one when asked again.</summary>
    sealed class ChoosesAStranger : IUseCurrentOrChoosePlayerProvider
    {
        public int Offers { get; private set; }
        public bool HasWiped { get; private set; }

        public void Start(pexaDTO.ExtendedPlayer extendedPlayer, Action<long> linkAccount, Action<bool>? onDone)
        {
            // The first call asks for an id one above the player's own, which the server refuses
            // to link. The second reports success, so the start can go on.
            if (++Offers == 1)
                linkAccount(extendedPlayer.PrimaryPlayer.PlayerId + 1);
            else
                onDone!(true);
        }

        /// <summary>
        /// Throws so that a test which reaches this other form of the choice fails loudly.
        /// </summary>
        public void Start(
            AccountPlateData primaryPlayer,
            IReadOnlyList<AccountPlateData> accountPlates,
            Action<long> linkAccount,
            Action<bool>? onDone
        ) => throw new NotSupportedException();

        public void Stop() { }

        public void RestorePlayer() => HasWiped = true;
    }

    [Fact]
    public void A_ban_from_the_support_arrives_at_once_and_goes_with_the_pardon()
    {
        using var session = new Session();
        // Unlike Ban, this leaves the player online: the record is pushed to the running game, and
        // the pardon takes it away again without a restart.
        session.Servers.Meta.SoftBan(session.Player.PlayerId, "Rude");
        session.Settle();
        Assert.Equal("Rude", session.Player.BanRecords.Records(0).ReasonText);
        Assert.True(session.IsOnline);

        session.Servers.Meta.Pardon(session.Player.PlayerId);
        session.Settle();
        Assert.Empty(session.Player.ToDto().BanRecords.Records);
    }

    [Theory]
    [InlineData("1.0.0.1-pexa", true)]
    [InlineData("1.0.0.2-pexa", false)]
    public void An_announced_version_stops_changes_only_when_ours_is_too_old(string minimal, bool isAllowed)
    {
        var notices = new RecordedNotices();
        using var session = new Session(notices.Bind);
        session.Servers.Meta.AnnounceVersion("1.0.0.2-pexa", minimal);
        session.Settle();

        var inspector = session.Get<IRequestVersionInspector>();
        // A ping changes nothing and has to pass even when the client is too old; otherwise the
        // version check would cost it the connection.
        Assert.True(inspector.InspectRequest(MSP.Request.PING));
        Assert.Equal(isAllowed, inspector.InspectRequest(MSP.Request.CHANGE_NAME));
        session.Frames();
        Assert.Equal(isAllowed ? [] : ["InvalidConfigVersion"], notices.Shown);
    }

    [Fact]
    public void A_new_experiment_tag_restarts_the_game_with_it()
    {
        using var session = new Session();
        var before = session.Services;
        session.Run(new CheatCommand.ChangeAbTag("b"));
        session.Get<IConnectionRestarter>().RestartConnection("The tag has changed", false);

        // IsOnline may still be true for the old game, so the wait also asks for new services
        // before the tag is read.
        session.Until(() => session.IsOnline && session.Services != before);
        Assert.Equal("b", session.Get<IAbTagStorage>().AbTag);
    }

    /// <summary>
    /// The wait for a ticket gives up somewhere between 30 and 90 frames: one that comes after 30
    /// is taken, one after 90 is too late.
    /// </summary>
    [Theory]
    [InlineData(30, "ticket")]
    [InlineData(90, "Failed to get WebAPI ticket")]
    public void The_ticket_of_a_store_is_awaited_until_the_time_is_up(int frames, string end)
    {
        using var session = new Session();
        var store = new TicketStore();
        var step = new SteamTicketNetworkState(
            store,
            new Fixed<SteamSettings>(new(1, 100)),
            session.Get<PexaSFSConnection>()
        );
        var ends = new List<object?>();
        step.SetCallbacks((_, ticket) => ends.Add(ticket), error => ends.Add(error.Error), () => { });

        step.Start(null);
        session.Frames(frames);
        store.Ticket = "ticket";
        // Further frames catch a second callback. A late ticket must not follow the error, because
        // a step may end only once.
        session.Frames(90);
        Assert.Equal([end], ends);
    }

    sealed record Fixed<T>(T Settings) : IAppSettings<T>;

    sealed class TicketStore() : GamingService(null!, new MockApplicationEventsHolder())
    {
        public string Ticket { get; set; } = "";

        public override string getVerificationToken() => Ticket;
    }

    /// <summary>
    /// Can be read but not written, like a device that has run out of space.
    /// </summary>
    sealed class FullDisk : IKeyChainStorage
    {
        public string? Get(string key) => "";

        public void Set(string key, string? value) => throw new IOException("No space left on device");
    }
}
