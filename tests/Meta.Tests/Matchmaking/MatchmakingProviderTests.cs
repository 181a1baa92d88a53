/*
 * Drives matchmaking from the fight button to the launch of a game, with a client and a meta
 * server running in one Session. Road stands at both ends: the server asks it for tickets through
 * Join and Leave, and the client hands it the connection to launch through RequestConnection. A
 * test starts a search, pushes a status update for the ticket through the server, and then looks
 * at Launches, the message box and the matchmaking flag. Search has to come before Found, because
 * the update must carry the id of a ticket that Join has made.
 */
using Engine.Injection;
using Pexa.Matchmaking;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Models.Team;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Servers;
using pexaDTO;

namespace Pexa.Meta.Tests;

/// <summary>Tests the real client with the real meta server. Only the end of a search is decided by the test.</summary>
public sealed class MatchmakingProviderTests
{
    [Fact]
    public void A_late_answer_to_a_search_that_was_left_does_not_decide_the_next()
    {
        using var road = new Road();
        var left = road.Search();
        // A second click during a search leaves it. The empty Waiting below shows that the server
        // was told as well.
        road.Provider.OnFightButtonClick();
        road.Session.Settle();
        Assert.Empty(road.Waiting);

        var ticket = road.Search();
        // This update carries the id of the abandoned ticket and has to be passed over. Were it
        // taken for the running search, the game would launch on 1111.
        road.Found(left, 1111);
        road.Found(ticket, 2222);

        Assert.Equal([(2222, ticket.Secret)], road.Launches);
        road.AssertFree(box: null);
    }

    [Fact]
    public void A_ticket_that_arrives_after_the_cancel_is_withdrawn()
    {
        using var road = new Road();
        // Posted from inside Join, the cancel is queued for the client's main thread before the
        // server has returned the ticket. The client can then receive a ticket it no longer wants,
        // and has to give it back through Leave.
        road.OnJoin = () => road.Session.Host.MainThread.Post(road.Provider.LeaveMatchmaking);
        // Search is no use here: it returns the ticket that is waiting, and this one is expected
        // to be gone.
        road.Provider.OnFightButtonClick();
        road.Session.Until(() => !road.Provider.InMatchmaking.Value);
        road.Session.Settle();
        road.Session.Settle();

        Assert.Empty(road.Waiting);
        road.AssertFree(box: null);
    }

    [Theory]
    [InlineData("failed")]
    [InlineData("no port")]
    [InlineData("connection lost")]
    [InlineData("no launch")]
    public void A_search_that_cannot_end_well_has_its_box(string mishap)
    {
        using var road = new Road();
        var ticket = road.Search();
        if (mishap == "failed")
            road.Push(
                new()
                {
                    TicketId = ticket.Id,
                    Failed = new() { Message = "Full" },
                }
            );
        else if (mishap == "no port")
            road.Found(ticket, -1);
        else if (mishap == "no launch")
        {
            road.OnLaunch = () => throw new IOException("no port is free");
            road.Found(ticket, 1111);
        }
        else
            road.Session.Reconnect();

        Assert.Empty(road.Launches);
        road.AssertFree(MatchmakingProvider.MATCHMAKING_ERROR_DESCRIPTION);
    }

    /// <summary>
    /// The limit is inclusive: 200 is searched, 201 is not. A region without a measured latency is
    /// refused like one that is too far away.
    /// </summary>
    [Theory]
    [InlineData(200.0, true)]
    [InlineData(201.0, false)]
    [InlineData(null, false)]
    public void Only_a_region_within_the_latency_limit_is_searched(double? latency, bool isSearched)
    {
        using var road = new Road(new FixedLatency(latency));
        road.Provider.OnFightButtonClick();
        // Waits for either outcome, so that a refused search ends the wait as well as an accepted
        // one.
        road.Session.Until(() => road.Waiting.Count > 0 || !road.Provider.InMatchmaking.Value);

        Assert.Equal(isSearched, road.Waiting.Count > 0);
        if (!isSearched)
            road.AssertFree(MatchmakingProvider.HIGH_LATENCY_ERROR_DESCRIPTION);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_team_searches_again_when_its_mate_is_back_and_waits_only_so_long_for_its_start(bool isShared)
    {
        using var road = new Road();
        var session = road.Session;
        session.OpenMenus();
        var server = session.Servers.Meta;
        var mate = new ScriptedMate(server);
        mate.Host("42");
        session.Run(new TeamCommand.JoinCommand("42"));
        mate.SetReady(true);
        road.Search();
        Assert.Equal("blitz-coop-2p", road.Provider.GetCurrentMatchmakingOptions()!.QueueName);

        // A mate who is no longer ready does not end the search: InMatchmaking stays true, and
        // exactly one ticket is waiting once the mate is back.
        mate.SetReady(false);
        session.Settle();
        Assert.True(road.Provider.InMatchmaking.Value);
        session.Frames(90);
        mate.SetReady(true);
        var ticket = Assert.Single(road.Waiting);
        session.Until(() => session.Get<ITeamModel>().IsReady);
        session.Settle();
        // The found ticket alone does not launch a team game. With the server's word to the team
        // the client connects to port 3333; without it the wait runs out and the error box
        // appears.
        if (isShared)
            lock (server.Gate)
                server.Teams.MatchFound(session.Player.PlayerId, "match", "127.0.0.1", 3333);
        road.Found(ticket, 3333);
        session.Until(() => !road.Provider.InMatchmaking.Value);

        Assert.Equal(isShared ? [(3333, ticket.Secret)] : [], road.Launches);
        if (!isShared)
            Assert.Equal(MatchmakingProvider.MATCHMAKING_ERROR_DESCRIPTION, road.Box);
    }

    /// <summary>
    /// Gives the same latency for the region "local" whatever servers it is asked about; null
    /// stands for a region that could not be measured.
    /// </summary>
    sealed class FixedLatency(double? latency) : ILatencyService
    {
        public Task<IReadOnlyList<RegionQosResult>> Measure(IReadOnlyList<QosServer> servers) =>
            Task.FromResult<IReadOnlyList<RegionQosResult>>([new("local", 0, latency)]);
    }

    sealed class Road : IMatchmaker, IGameServerConnector, IDisposable
    {
        /// <summary>
        /// Join and Leave write this on behalf of the server while the test polls it, hence
        /// volatile. Null means that nobody is searching.
        /// </summary>
        volatile Ticket? _ticket;

        public Road(ILatencyService? latency = null)
        {
            Session = new(bind: services =>
            {
                services.Given<IGameServerConnector>(this).Preferred();
                services.Given(latency ?? new FixedLatency(1)).Preferred();
            });
            Session.Servers.Meta.Matchmaker = this;
        }

        public Session Session { get; }
        public IMatchmakingProvider Provider => Session.Get<IMatchmakingProvider>();
        /// <summary>
        /// The field is read once into a local, so a Leave between the check and the use can not
        /// put a null into the list.
        /// </summary>
        public IReadOnlyList<Ticket> Waiting => _ticket is { } ticket ? [ticket] : [];
        public List<(int Port, string Secret)> Launches { get; } = [];
        public Action? OnJoin { get; set; }
        public Action? OnLaunch { get; set; }
        /// <summary>
        /// Null both when no dialog is shown and when the current one is not a message popup.
        /// </summary>
        public string? Box =>
            (((DialogDataProvider)Session.Get<IDialogDataQueue<DialogData>>()).CurrentItem.Value as MessagePopupData)
                ?.MessageLabelModel
                .LabelValue;

        /// <summary>
        /// Call this when no ticket is left over; otherwise the wait ends at once, possibly with
        /// the old ticket. Settling afterwards gives the client time to learn of the new one.
        /// </summary>
        public Ticket Search()
        {
            Provider.OnFightButtonClick();
            Session.Until(() => _ticket != null);
            Session.Settle();
            return _ticket!;
        }

        public void Found(Ticket ticket, int port) =>
            Push(
                new()
                {
                    TicketId = ticket.Id,
                    Found = new() { Ip = "127.0.0.1", Port = port },
                }
            );

        public void Push(MatchmakingStatusUpdate status)
        {
            var server = Session.Servers.Meta;
            // The lock covers the server state that the test's thread reaches into, and is let go
            // before the session settles.
            lock (server.Gate)
                server.Push(Session.Player.PlayerId, MSP.Event.MATCHMAKER_UPDATE, status);
            Session.Settle();
        }

        /// <summary>
        /// Checks what could hold the player up after a search: the matchmaking flag, the blocker
        /// over the interface and the message box. A null box demands that no message popup is
        /// showing.
        /// </summary>
        public void AssertFree(string? box)
        {
            Assert.False(Provider.InMatchmaking.Value);
            Assert.Null(Session.Get<IUIBlockerDataQueue>().CurrentItem.Value);
            Assert.Equal(box, Box);
        }

        public void RequestConnection(string ip, ushort port, MatchmakerTicket ticket)
        {
            // Runs before the launch is noted, so a hook that throws leaves Launches empty.
            OnLaunch?.Invoke();
            Launches.Add((port, ticket.TicketSecret!));
        }

        public bool IsSearching(long playerId) => _ticket != null;

        public IReadOnlyList<Ticket> Join(string queue, IReadOnlyList<long> playerIds)
        {
            // Fresh ids on each call let a test tell a late answer from a current one. The ticket
            // is stored before OnJoin runs, so a cancel started by the hook finds something to
            // withdraw. One ticket stands for the whole list of players.
            _ticket = new($"{Guid.NewGuid()}", $"{Guid.NewGuid()}");
            OnJoin?.Invoke();
            return Waiting;
        }

        /// <summary>
        /// Only one search is kept at a time, so the id of the player plays no part.
        /// </summary>
        public void Leave(long playerId) => _ticket = null;

        public void Dispose() => Session.Dispose();
    }
}
