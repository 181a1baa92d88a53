/*
 * Plays matches between a server and its clients over simulated lines and checks what each side
 * reaches: flow states, hero positions, seats, reported results and errors. A test sets up a
 * NetMatch from a level or a plan, moves it on with Run for a span of time or with Until for a
 * condition, and in between reads or changes the worlds directly. Handlers on Stepped look at, or
 * change, the match while it runs. Line numbers given to Cut count from 0 while player ids count
 * from 1, so Cut(1, ...) hits player 2. One test does without a match and updates a bare client
 * world by hand.
 */
using System.Numerics;
using System.Reactive.Linq;
using Engine.Entities;
using Engine.Hosting;
using Engine.Netcode;
using Engine.Reactive;
using Engine.Transforms;
using Pexa.Client.Analytics;
using Pexa.Client.Bootstrap;
using Pexa.Client.Flow;
using Pexa.Client.Network;
using Pexa.Common;
using Pexa.Common.Bot;
using Pexa.Common.Enums;
using Pexa.Common.GameFlow;
using Pexa.Common.GameFlow.PrepareGameBarrier;
using Pexa.Common.Match;
using Pexa.Common.Network;
using Pexa.Common.Player;
using Pexa.Common.Requests;
using Pexa.Hosted;
using Pexa.Messages;
using Pexa.Server.Dto;
using Pexa.Servers.Match;
using PlayerStats = Pexa.Common.Player.PlayerStats;

namespace Pexa.Tests;

public class OnlineFlowTests
{
    /// <summary>
    /// Keeps the calls of the match in the order they come, so a test can compare whole lists: one
    /// call too many fails just as a wrong value does.
    /// </summary>
    sealed class Results : IMatchListener
    {
        public List<(int Round, bool IsLast, int Players)> Rounds { get; } = [];
        public List<int> Places { get; } = [];
        public List<long> Left { get; } = [];

        /// <summary>
        /// Rounds gets one entry per call and Places one per player, so two rounds of two players
        /// leave 2 rounds and 4 places, with the places of both rounds in one row.
        /// </summary>
        public void RoundEnded(int round, bool isLast, IReadOnlyList<PlayerStats> players, CoreAnalyticsData? analytics)
        {
            Rounds.Add((round, isLast, players.Count));
            Places.AddRange(players.Select(player => player.Place));
        }

        public void PlayerEntered(long playerId) { }

        public void PlayerLeft(long playerId) => Left.Add(playerId);
    }

    /// <summary>
    /// Reads the flow of match.Client alone. For another client, or one added later, tests call
    /// NetMatch.FlowOf themselves.
    /// </summary>
    static State StateOf(NetMatch match) => NetMatch.FlowOf(match.Client).State;

    /// <summary>
    /// The hero must be an entity of the server's world, since that is the world asked. The tag is
    /// tested for being enabled, not for being there.
    /// </summary>
    static bool IsSteeredByBot(NetMatch match, Entity hero) => match.Server.World.IsEnabled<AIControlledTag>(hero);

    /// <summary>Opens links to a server that never log in. Without a hello they are silent.</summary>
    sealed class Stranger(NetMatch match, byte[]? hello = null) : ITransportListener
    {
        ITransport _end = null!;

        /// <summary>
        /// _end must be set before Poll, because OnOpened sends through it, and Flush comes last so
        /// that a hello sent during Poll still goes out. The next call replaces _end, so a link is
        /// polled just once and then left alone.
        /// </summary>
        public void OpenLink()
        {
            _end = match.Hosted.NewLine(new()).Connect(match.Hosted.Address, "");
            _end.Poll(this);
            _end.Flush();
        }

        public void OnOpened(int link, string ticket)
        {
            if (hello != null)
                _end.Send(link, hello, true);
        }

        public void OnPacket(int link, ReadOnlySpan<byte> packet, bool isReliable) { }

        public void OnClosed(int link, DisconnectReason reason) { }
    }

    [Fact]
    public void On_an_awful_line_a_match_of_two_stages_ends_alike_for_all()
    {
        var results = new Results();
        using var match = new NetMatch(
            new MatchPlan
            {
                Level = "Toy Scuffle",
                Guests = 2,
                Listener = results,
            },
            LineQuality.Awful,
            LineQuality.Good
        );

        // One pass plays one stage. The wait at its end lets the server leave RoundIsOver first;
        // otherwise the loop would ask for IsOver, and perhaps wait for play, while the old round
        // is still being closed.
        while (!match.Server.IsOver)
        {
            match.UntilPlay();
            match.Run(5);
            match.Until(() => StateOf(match) == State.Game);
            match.LetHumansWin();
            match.Until(() => match.Server.State != GameFlowState.RoundIsOver);
        }

        // IsOver ends the loop, but the listener's list of who left is compared only once the
        // server has closed as well.
        match.Until(() => match.Server.IsClosed);
        Assert.All(
            match.Hosted.Clients,
            client =>
            {
                Assert.Null(client.Failure);
                Assert.True(match.Hosted.Agrees(client));
                // Exactly one row of the standings may be the client's own: none fails as two do.
                Assert.Single(client.Standings(), player => player.IsOwn);
            }
        );
        // Two rounds, of which the second is the last. The ids are sorted first because the order
        // in which the two players leave is not fixed, and a place of 0 would be a player reported
        // without one.
        Assert.Equal([false, true], results.Rounds.Select(round => round.IsLast));
        Assert.Equal([1, 2], results.Left.Order());
        Assert.DoesNotContain(0, results.Places);
    }

    [Theory]
    [InlineData("toybox")]
    [InlineData("last-train")]
    [InlineData("washing-day")]
    public void When_play_begins_everybody_stands_where_they_stood_and_nobody_is_gone_for_a_moment(string level)
    {
        using var match = new NetMatch(level, LineQuality.Good, LineQuality.Bad);
        // Keeps the players' own heroes from walking about, as their places are compared below.
        foreach (var client in match.Hosted.Clients)
            client.World.System<WanderSystem>().Enabled = false;
        match.Until(() => match.Server.State == GameFlowState.Ready);
        match.Run(3);
        var heroes = Positions(match.Server);
        var heroesOfClient = Positions(match.Client);
        Assert.Equal(12, heroes.Count);
        // Twelve different positions: no two heroes share a place, so none can pass for another.
        Assert.Equal(12, heroes.Values.Distinct().Count());
        var fewest = 12;
        // fewest is the lowest number of heroes the server has had so far, and the client may have
        // no fewer than that. While the server keeps 12, the client must show 12 after each step;
        // had the server dropped to 11 once, 11 would pass from then on.
        match.Stepped += () =>
        {
            fewest = Math.Min(fewest, Positions(match.Server).Count);
            Assert.InRange(Positions(match.Client).Count, fewest, 12);
        };

        match.Until(() => match.Server.State == GameFlowState.Play);
        Assert.All(Positions(match.Server), hero => Assert.InRange(Moved(heroes, hero), 0, 0.05));

        // The client is ahead, so there the bots have begun to run.
        match.Until(() => match.Client.State == GameFlowState.Play);
        Assert.All(Positions(match.Client), hero => Assert.InRange(Moved(heroesOfClient, hero), 0, 1));

        // Keyed by the ID in Identity, so each world can be compared with its own earlier state.
        // Add throws on an ID found twice, so a doubled hero fails the test here.
        static Dictionary<ushort, Vector3> Positions(MatchView view)
        {
            var found = new Dictionary<ushort, Vector3>();
            foreach (var row in view.World.Query<CharacterTag, Identity, LocalTransform>())
                found.Add(row.Get<Identity>().ID, row.Get<LocalTransform>().Position);
            return found;
        }

        // A hero who was not there before makes the lookup throw, which fails the test too.
        static float Moved(Dictionary<ushort, Vector3> before, KeyValuePair<ushort, Vector3> hero) =>
            Vector3.Distance(before[hero.Key], hero.Value);
    }

    /// <summary>
    /// aside multiplies X and ahead is added to Z. A start at X 3 and Z 5 becomes X -6 and Z 5 in
    /// the first and third case, and X 3 and Z 17 in the second. Only the first hero may stay
    /// there: the second has run too far ahead, and the third level has no barrier to stay behind.
    /// </summary>
    [Theory]
    [InlineData("first-steps", -2, 0, true)]
    [InlineData("first-steps", 1, 12, false)]
    [InlineData("toybox", -2, 0, false)]
    public void Who_has_run_in_the_countdown_begins_to_play_there_only_behind_a_barrier(
        string level,
        float aside,
        float ahead,
        bool stays
    )
    {
        using var match = new NetMatch(level, LineQuality.Good);
        match.Client.World.System<WanderSystem>().Enabled = false;
        match.Until(() => match.Server.State == GameFlowState.Ready);
        var player = match.PlayerWith(1);
        // This copies the position, so start keeps the old value when the next line writes through
        // the reference into the server's world.
        var start = PositionOfHero();
        PositionOfHero() = start with { X = aside * start.X, Z = start.Z + ahead };
        match.Run(1);
        var moved = PositionOfHero();
        // Makes sure the hero really is elsewhere. With a start close to X 0, a factor of -2 would
        // hardly move it, and both outcomes would look alike.
        Assert.InRange(Vector3.Distance(moved, start), 5, 60);

        match.Until(() => match.Server.State == GameFlowState.Play);
        // Just long enough for the heroes to be placed, and too short for them to run off before
        // they are measured.
        match.Run(0.1);

        Assert.InRange(Vector3.Distance(stays ? moved : start, PositionOfHero()), 0, 0.1);

        // Finds the hero and its component anew at each call, so no reference into the world is
        // held while the match runs.
        ref Vector3 PositionOfHero() =>
            ref match.Server.World.Get<LocalTransform>(NetMatch.HeroOf(match.Server.World, player)).Position;
    }

    [Fact]
    public void Nobody_begins_to_play_inside_a_hero_who_stood_at_their_place()
    {
        using var match = new NetMatch("bath-harbour", LineQuality.Good);
        match.Client.World.System<WanderSystem>().Enabled = false;
        match.Until(() => match.Server.State == GameFlowState.Ready);
        var own = PlaceOf(match.PlayerWith(1)).Position;
        // The player's own distance is 0 and sorts first, so the element at 1 is the nearest other
        // player.
        var neighbour = match.Server.Standings().Select(player => player.Player).OrderBy(DistanceFromOwn).ElementAt(1);
        Assert.InRange(DistanceFromOwn(neighbour), 1, 4);
        // own is a copy taken earlier. The player goes to the origin and the neighbour onto the
        // player's place, so the neighbour's distance is 0 until play begins.
        PlaceOf(match.PlayerWith(1)).Position = default;
        PlaceOf(neighbour).Position = own;

        match.Until(() => match.Server.State == GameFlowState.Play);
        match.Run(0.1);

        // Both have to be put right: the player stands at the old place again, and the neighbour
        // is back at 1 to 4 from it instead of 0.
        Assert.InRange(Vector3.Distance(own, PlaceOf(match.PlayerWith(1)).Position), 0, 0.1);
        Assert.InRange(DistanceFromOwn(neighbour), 1, 4);

        float DistanceFromOwn(Entity player) => Vector3.Distance(own, PlaceOf(player).Position);

        ref LocalTransform PlaceOf(Entity player) =>
            ref match.Server.World.Get<LocalTransform>(NetMatch.HeroOf(match.Server.World, player));
    }

    [Fact]
    public void Who_falls_when_play_begins_returns_to_a_free_place_behind_a_barrier()
    {
        using var match = new NetMatch("first-steps", LineQuality.Good);
        match.Client.World.System<WanderSystem>().Enabled = false;
        match.Until(() => match.Server.State == GameFlowState.Ready);
        var own = PositionOf(match.PlayerWith(1));
        var players = match.Server.Standings().Select(player => player.Player).ToList();
        // Puts another hero exactly on the player's own place, so that place is taken when the
        // player has to return.
        PositionOf(players.Find(player => player != match.PlayerWith(1))) = own;
        // Repeated after each step of the countdown, so the hero is still 3 below and 20 behind
        // its place when play begins, whatever the simulation did to it. Once the state has
        // changed, the handler leaves the hero alone.
        match.Stepped += () =>
        {
            if (match.Server.State == GameFlowState.Ready)
                PositionOf(match.PlayerWith(1)) = own with { Y = own.Y - 3, Z = own.Z - 20 };
        };

        match.Until(() => match.Server.State == GameFlowState.Play);
        match.Run(0.1);

        var hero = PositionOf(match.PlayerWith(1));
        // Back at the old height, not 3 below it, and at least 1 away from each other hero,
        // including the one on the player's own place.
        Assert.InRange(hero.Y, own.Y - 0.5, own.Y + 0.5);
        foreach (var player in players.Where(player => player != match.PlayerWith(1)))
            Assert.InRange(Vector3.Distance(hero, PositionOf(player)), 1, 100);

        ref Vector3 PositionOf(Entity player) =>
            ref match.Server.World.Get<LocalTransform>(NetMatch.HeroOf(match.Server.World, player)).Position;
    }

    [Fact]
    public void Who_prepares_the_heroes_in_one_long_frame_is_waited_for()
    {
        using var match = new NetMatch("toybox", LineQuality.Bad);
        var server = (NetworkServer)match.Server.World.Singleton<NetworkEnd>();
        // SingletonEntity stands for the one connection here, so this works with a single client
        // only. The wait ends at the moment when the server counts the player as in the level
        // while the client is still loading heroes.
        match.Until(() => server.IsInLevel(match.Server.World.SingletonEntity<NetworkId>()));
        Assert.Equal(State.CharacterLoading, StateOf(match));

        // Steps the server alone for 12 seconds, so to the server the client looks frozen. The
        // connection must outlast this.
        for (var seconds = 0f; seconds < 12; seconds += NetMatch.Step)
            match.Hosted.StepServer(NetMatch.Step);

        Assert.Equal(1, match.Server.World.Query<NetworkId>().Count);
        match.Until(() => StateOf(match) == State.Game);
    }

    [Fact]
    public void A_short_cut_passes_and_after_a_long_one_the_player_takes_the_hero_back_from_a_bot()
    {
        using var match = new NetMatch(
            new MatchPlan
            {
                Level = "toybox",
                Guests = 1,
                BattleId = "cut",
            },
            LineQuality.Good
        );
        var reports = new List<RoundTechMetricAnalyticsData>();
        // The default broker is shared by the whole process, so the reports are filtered by this
        // match's own BattleId. Otherwise those of another match could get into the list.
        using var listening = MessageBroker
            .Default.Receive<RoundTechMetricAnalyticsData>()
            .Where(report => report.BattleId == "cut")
            .Subscribe(reports.Add);
        match.UntilPlay();
        var player = match.PlayerWith(1);
        var hero = NetMatch.HeroOf(match.Server.World, player);

        // The line is back after 2 of the 4 seconds, and the player has neither left the game nor
        // lost the hero to a bot.
        match.Cut(0, 2);
        match.Run(4);
        Assert.Equal((State.Game, false), (StateOf(match), IsSteeredByBot(match, hero)));

        match.Cut(0, 12);
        // Stops one second before the line returns, to look at the match while it is still cut: a
        // bot steers on the server, and the client waits but keeps its 12 heroes.
        match.Run(11);
        Assert.True(IsSteeredByBot(match, hero));
        Assert.Equal((State.WaitConnection, 12), (StateOf(match), match.Client.World.Query<CharacterTag>().Count));

        match.Until(() => StateOf(match) == State.Game, 10);
        match.Run(1);
        // The same player and hero entities as before the cut, not new ones made for the return.
        Assert.Equal(
            (player, hero, false),
            (match.PlayerWith(1), NetMatch.HeroOf(match.Server.World, player), IsSteeredByBot(match, hero))
        );
        match.EndRound();
        match.Run(1);
        Assert.True(match.Hosted.Agrees(match.Client));
        // A start, an end through the lost connection and the regular end, with -1 where nothing
        // was lost. The short cut must add no report, or the first three would differ.
        Assert.Equal(
            [(true, -1), (false, (int)ErrorCode.ConnectionLost), (false, -1)],
            reports.Take(3).Select(report => (report.IsRoundStart, report.DisconnectReasonCode))
        );
    }

    [Fact]
    public void The_seat_of_a_guest_who_left_is_free_again_and_that_of_one_who_was_cut_is_not()
    {
        using var match = new NetMatch("toybox", LineQuality.Good, LineQuality.Good, LineQuality.Good);
        match.UntilPlay();
        // Player 2 goes by disposing of their world, while player 3 is cut for longer than the
        // test lasts. The 12 seconds give the server time to notice both.
        match.Hosted.Clients[1].World.Dispose();
        match.Cut(2, 1000);
        match.Run(12);

        // The order matters: 71 takes the seat that player 2 left, so 72 finds none, and 3 still
        // gets their own back.
        var next = Join(71);
        var tooMany = Join(72);
        var back = Join(3);
        match.Run(5);

        Assert.Equal([State.Game, State.Game], new[] { next, back }.Select(client => NetMatch.FlowOf(client).State));
        Assert.NotNull(tooMany.Failure);
        Assert.Equal(12, match.Server.Standings().Count);

        // Runs the match for 2 seconds after each login, so the logins are dealt with one after
        // the other.
        ClientMatch Join(long id)
        {
            var client = match.Hosted.AddClient(match.Hosted.NewLine(LineQuality.Good), new() { PlayerId = id });
            match.Run(2);
            return client;
        }
    }

    [Fact]
    public void Who_joins_a_running_race_finds_the_barrier_gone()
    {
        using var match = new NetMatch("first-steps", LineQuality.Good, LineQuality.Good);
        match.UntilPlay();
        match.Client.World.Dispose();
        match.Run(3);

        var back = match.Hosted.AddClient(match.Hosted.NewLine(LineQuality.Good), new() { PlayerId = 1 });
        match.Until(() => NetMatch.FlowOf(back).State == State.Game);

        // The new world never saw the barrier open. Its pillars must stand exactly at their end
        // position; one still on its way would fail.
        var pillars = back.World.Query<BarrierPillars, LocalTransform>();
        Assert.Equal(2, pillars.Count);
        foreach (var row in pillars)
            Assert.Equal(row.Get<BarrierPillars>().EndPosition, row.Get<LocalTransform>().Position);
    }

    [Fact]
    public void A_round_that_a_bot_ends_for_a_player_who_is_gone_is_not_theirs()
    {
        var results = new Results();
        using var match = new NetMatch(
            new MatchPlan
            {
                Level = "Toy Scuffle",
                Guests = 2,
                Listener = results,
            },
            LineQuality.Good,
            LineQuality.Good
        );
        match.UntilPlay();
        match.Cut(1, 1000);
        // Long enough for the server to give player 2 up, so that the round ends with only player
        // 1 counted.
        match.Run(12);
        match.LetHumansWin();

        match.Until(() => results.Left.Count > 0);
        Assert.Equal([2], results.Left);
        Assert.Equal([(1, false, 1)], results.Rounds);
        Assert.False(match.Server.IsOver);

        // Who is still playing when the server ends has left with it.
        match.Dispose();
        Assert.Equal([2, 1], results.Left);
    }

    [Fact]
    public void Who_comes_back_after_they_were_given_up_plays_for_results_again()
    {
        var results = new Results();
        using var match = new NetMatch(
            new MatchPlan
            {
                Level = "Coin Cup",
                Guests = 2,
                Listener = results,
            },
            LineQuality.Good,
            LineQuality.Good
        );
        match.UntilPlay();
        match.Cut(1, 1000);
        // Waits for the report itself, so the player has been given up before the same id logs in
        // again.
        match.Until(() => results.Left.Count > 0);

        var back = match.Hosted.AddClient(match.Hosted.NewLine(LineQuality.Good), new() { PlayerId = 2 });
        match.Until(() => NetMatch.FlowOf(back).State == State.Game);
        match.LetHumansWin();
        // The round counts two players again. It is read without a further wait, so LetHumansWin
        // must not return before the listener has been told.
        Assert.Equal([(1, false, 2)], results.Rounds);

        back.World.System<ClientFlowSystem>().Disconnect();
        match.Run(1);
        // Twice the same id: once for being given up and once for leaving after the return.
        Assert.Equal([2, 2], results.Left);
    }

    [Fact]
    public void Measurements_that_are_gone_before_the_round_ends_are_reported_as_lost()
    {
        using var world = new World("ClientWorld");
        // The data the system works on, made by hand. The first Update runs while the samples
        // exist, and only then are they destroyed with the round still open.
        world.Create(new GameFlowData { Round = 1 });
        world.Create(new BattleId());
        world.Create(new ClientFlowState());
        var samples = world.Create(new TechAnalyticsData());
        world.AddSystem<SendRoundTechMetricSystem>();
        world.Update();
        var errors = new List<string>();

        // Log.Written is static and outlives the test, so Keep is taken off again straight after
        // the update. Lines from elsewhere may arrive meanwhile, which is why the list is only
        // searched for the message.
        Log.Written += Keep;
        world.Destroy(samples);
        world.Update();
        Log.Written -= Keep;

        Assert.Contains("Tech analytics could be lost!", errors);

        void Keep(LogLine line)
        {
            if (line.Level == LogLevel.Error)
                errors.Add(line.Message);
        }
    }

    [Fact]
    public void Who_is_cut_off_between_two_stages_comes_back_on_the_next_map()
    {
        using var match = new NetMatch("Toy Scuffle", LineQuality.Good);
        match.UntilPlay();
        match.LetHumansWin();

        // The cut begins right after the first round is won and lasts 14 seconds, so the change of
        // stage happens without the client.
        match.Cut(0, 14);
        match.Run(14);
        match.Until(() => StateOf(match) == State.Game);
        match.UntilPlay();

        Assert.Equal(2, match.Client.Flow!.Value.Round);
        Assert.False(IsSteeredByBot(match, NetMatch.HeroOf(match.Server.World, match.PlayerWith(1))));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_cut_off_after_the_last_round_still_celebrates(bool startsAgain)
    {
        using var match = new NetMatch("toybox", LineQuality.Good, LineQuality.Good);
        match.UntilPlay();
        match.LetHumansWin();
        match.Until(() => StateOf(match) == State.WaitInterRoundScreen);
        var client = match.Client;
        // Either the client is replaced by a new one with the same id, or the old one stays and
        // loses its line. The checks at the end go by the local variable, which the first way
        // points at the new client.
        if (startsAgain)
        {
            client.World.Dispose();
            match.Run(6);
            client = match.Hosted.AddClient(match.Hosted.NewLine(LineQuality.Good), new() { PlayerId = 1 });
        }
        else
        {
            match.Cut(0, 8.5);
            // Waits until the client itself has dropped the connection; otherwise the cut might
            // pass unnoticed and prove nothing.
            match.Until(() => client.World.Query<NetworkId>().IsEmpty, 10);
        }

        match.Run(8);

        Assert.Equal(State.InterRoundScreen, NetMatch.FlowOf(client).State);
        Assert.Null(client.Failure);
    }

    [Fact]
    public void An_error_that_ends_the_match_on_the_server_reaches_the_player_before_it_closes()
    {
        using var match = new NetMatch("toybox", LineQuality.Good);
        match.UntilPlay();

        // Both errors are in the buffer before the server steps again. The client has to show the
        // second one, so the first, meant for the server only, must not reach it.
        Fail(ErrorCodes.InitBattleFault, GameErrorScope.LocalOnly);
        Fail(ErrorCodes.FailedLoadingScene, GameErrorScope.BroadcastToClients);
        match.Until(() => match.Client.Failure != null, 1);

        Assert.Equal("Failed Loading Scene", match.Client.Failure);
        // The player knows of the error while the server is still open; closing first could cut
        // the message off.
        Assert.False(match.Server.IsClosed);
        match.Until(() => match.Server.IsClosed, 10);

        void Fail(int code, GameErrorScope scope)
        {
            var error = new GameError
            {
                ErrorCode = code,
                Severity = GameErrorSeverity.Critical,
                Scope = scope,
            };
            match.Server.World.SingletonBuffer<ErrorEvent>().Add(new ErrorEvent { Error = error });
        }
    }

    [Fact]
    public void The_player_is_told_when_the_server_is_gone()
    {
        using var match = new NetMatch("toybox", LineQuality.Good);
        match.UntilPlay();

        match.Cut(0, 1000);
        match.Until(() => match.Client.Failure != null, 20);

        Assert.Equal(ErrorCode.ConnectionLost, NetMatch.FlowOf(match.Client).Error.Code);
        // With its only player gone, the server has to end by itself.
        match.Until(() => match.Server.IsClosed);
    }

    [Fact]
    public void Silent_links_leave_room_for_guests()
    {
        // Two seats for guests but a line for one client only, so a seat is open for the guest who
        // comes after the silent links.
        using var match = new NetMatch(new MatchPlan { Level = "toybox", Guests = 2 }, new LineQuality());
        match.Run(1);
        var stranger = new Stranger(match);
        for (var i = 0; i < 100; i++)
            stranger.OpenLink();

        var late = match.Hosted.AddClient(match.Hosted.NewLine(LineQuality.Bad), new() { PlayerId = 2 });
        match.Until(() => NetMatch.FlowOf(late).State == State.Game);

        Assert.Equal(State.Game, StateOf(match));
    }

    [Fact]
    public void Links_that_never_log_in_leave_room_for_who_is_invited()
    {
        // One invited player and one guest make two seats. No line is given to NetMatch, so the
        // test adds both clients itself, the first through a line it can listen on.
        var invited = new Invitation(2, "open", PlayerSetup.Guest(new MatchContent(ShownMatch.Folder), default));
        using var match = new NetMatch(
            new MatchPlan
            {
                Level = "toybox",
                Invitations = [invited],
                Guests = 1,
            }
        );
        byte[]? hello = null;
        // Keeps the first packet the client sends. The expression also returns that first packet,
        // so a later one would go out as a copy of it.
        var line = new TappedLine(match.Hosted.NewLine(new())) { Up = packet => hello ??= packet };
        var early = match.Hosted.AddClient(line, new() { PlayerId = 1 });
        match.Until(() => hello != null);
        // Must follow as soon as the hello is caught: from here on packets pass unchanged, and the
        // login can go on.
        line.Up = packet => packet;
        match.Until(() => NetMatch.FlowOf(early).State == State.Game);

        var stranger = new Stranger(match, hello);
        // Five new links after each step, each sending the recorded hello and nothing more, so
        // they keep pressing in for as long as the invited player is logging in.
        match.Stepped += () =>
        {
            for (var i = 0; i < 5; i++)
                stranger.OpenLink();
        };
        var late = match.Hosted.AddClient(
            match.Hosted.NewLine(LineQuality.Bad),
            new() { PlayerId = 2, TicketSecret = "open" }
        );
        match.Until(() => NetMatch.FlowOf(late).State == State.Game);

        Assert.Equal(State.Game, NetMatch.FlowOf(early).State);
    }

    [Fact]
    public void A_wrong_secret_a_full_match_and_a_replaced_login_each_end_with_their_error()
    {
        var invited = new Invitation(7, "open", PlayerSetup.Guest(new MatchContent(ShownMatch.Folder), default));
        using var match = new NetMatch(
            new MatchPlan
            {
                Level = "toybox",
                Invitations = [invited],
                Guests = 1,
            }
        );
        // The order builds the cases: the guest takes the only free seat and 7 the invited one.
        // Then a wrong secret is refused, and player 2 finds the match full.
        var guest = LogIn(1, "");
        var first = LogIn(7, "open");

        Assert.Equal("ConnectionRefused (AuthenticationFailure)", LogIn(7, "shut").Failure);
        Assert.Equal("ConnectionRefused (ClosedByRemote)", LogIn(2, "").Failure);
        Assert.Null(first.Failure);
        // The failed login must not have disturbed the first client; the right secret given once
        // more replaces it.
        var second = LogIn(7, "open");
        Assert.NotNull(first.Failure);
        match.UntilPlay();
        Assert.All([guest, second], client => Assert.Equal(State.Game, NetMatch.FlowOf(client).State));
        Assert.Equal(12, match.Server.Standings().Count);

        ClientMatch LogIn(long id, string secret)
        {
            var client = match.Hosted.AddClient(
                match.Hosted.NewLine(new()),
                new() { PlayerId = id, TicketSecret = secret }
            );
            match.Run(0.5);
            return client;
        }
    }
}
