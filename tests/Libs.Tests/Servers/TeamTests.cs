/*
 * Plays battle teams through the server with bare clients. The constructor has Pip create a team
 * for two and the friend join it, so each test starts with a full team whose first member is Pip.
 * Do, Ask and Try send requests, the last returning an error code, while news of the team arrives
 * as TEAM_UPDATE events that Await sifts by reason. WaitingRoom replaces the matchmaker and hands
 * out ticket secrets that the tests can predict.
 */
using Pexa.Meta.Network;
using Pexa.Servers;
using pexaDTO;
using static Pexa.Meta.Network.MSP.Request;
using Reason = pexaDTO.BattleTeamUpdateReason;

namespace Kestro.Tests;

public sealed class TeamTests : ServerTest
{
    readonly BareClient _friend;
    readonly BattleTeamJoinRequest _join;

    public TeamTests()
    {
        var create = new BattleTeamCreateRequest { QueueInfo = new() { QueueName = "blitz-coop-2p" } };
        // The team's id is known only from the answer to its creation. The request is kept because
        // other tests send it again for a third player.
        _join = new BattleTeamJoinRequest { TeamId = Pip.Ask<BattleTeam>(BATTLE_TEAM_CREATE, create).TeamId };
        _friend = LogIn("friend").Create("Gulp");
        _friend.Do(BATTLE_TEAM_JOIN, _join);
    }

    [Fact]
    public void A_team_searches_when_all_are_ready_and_all_hear_of_the_match()
    {
        var queue = new WaitingRoom();
        Server.Matchmaker = queue;
        var ready = new BattleTeamSetReadinessRequest { Status = true };
        Pip.Do(BATTLE_TEAM_SET_READINESS, ready);
        // One of two members is ready, so the team may not be queued yet; the friend's readiness
        // then starts the search.
        Assert.Empty(queue.Waiting);
        _friend.Do(BATTLE_TEAM_SET_READINESS, ready);
        Assert.Equal($"secret {Pip.Id}", Await(Pip, Reason.TeamJoinedMatchmaker).Members[0].TicketSecret);

        // Status is false by default, so this withdraws the friend's readiness. The whole team
        // leaves the queue, yet Pip stays ready, which is why the friend alone can restart the
        // search below.
        _friend.Do(BATTLE_TEAM_SET_READINESS, new BattleTeamSetReadinessRequest());
        Assert.True(Await(Pip, Reason.TeamLeavedMatchmaker).Members[0].Ready);
        Assert.Empty(queue.Waiting);

        _friend.Do(BATTLE_TEAM_SET_READINESS, ready);
        // This call comes straight from the test and not through a client's request, so the test
        // takes the lock itself.
        lock (Server.Gate)
            Server.Teams.MatchFound(Pip.Id, "1", "127.0.0.1", 7777);
        Pip.Do(BATTLE_TEAM_SHARE_STATUS);
        Assert.Equal(7777, _friend.Event<SharedMatchmakingStatus>(MSP.Event.TEAM_STATUS_SHARE).Port);
    }

    [Fact]
    public void A_member_sees_no_ticket_secret_but_their_own()
    {
        Server.Matchmaker = new WaitingRoom();
        var ready = new BattleTeamSetReadinessRequest { Status = true };
        Pip.Do(BATTLE_TEAM_SET_READINESS, ready);
        var answer = _friend.Ask<BattleTeam>(BATTLE_TEAM_SET_READINESS, ready);

        // Both the direct answer and the event carry the team, so each has to hide the other
        // member's secret.
        foreach (var team in (BattleTeam[])[answer, Await(_friend, Reason.TeamJoinedMatchmaker)])
            AssertSeesOnly(_friend.Id, team);
        AssertSeesOnly(Pip.Id, Await(Pip, Reason.TeamJoinedMatchmaker));

        static void AssertSeesOnly(long own, BattleTeam team) =>
            Assert.All(
                team.Members,
                member =>
                {
                    Assert.NotEmpty(member.TicketSecret);
                    // Comparing two booleans checks both directions: the own secret must be the
                    // real one, and another member's must be some other text that isn't empty.
                    Assert.Equal(member.Id == own, member.TicketSecret == $"secret {member.Id}");
                }
            );
    }

    [Fact]
    public void Only_the_owner_kicks_and_the_team_ends_with_the_owners_session()
    {
        var stranger = LogIn("stranger").Create("Dill");
        Assert.Equal((int)RequestErrorCode.TeamIsFull, stranger.Try(BATTLE_TEAM_JOIN, _join));
        Assert.Equal(
            (int)RequestErrorCode.TeamInsufficientRights,
            _friend.Try(BATTLE_TEAM_KICK, new BattleTeamKickRequest { PlayerId = Pip.Id })
        );
        _friend.Do(
            APPLY_HERO_STYLE,
            new ApplyHeroStyleRequest
            {
                HeroId = 1,
                Customization = new() { HairColor = 3 },
            }
        );
        Assert.Equal(3, Await(Pip, Reason.TeamMembersCustomizationUpdate).Members[1].HeroCustomization.HairColor);

        Pip.Do(BATTLE_TEAM_KICK, new BattleTeamKickRequest { PlayerId = _friend.Id });
        Assert.Empty(Await(_friend, Reason.TeamYouKicked).Members);
        // The same request that failed with TeamIsFull succeeds now, since the kick has freed a
        // place.
        stranger.Do(BATTLE_TEAM_JOIN, _join);
        Pip.Dispose();
        // The order of these two waits matters: the stranger hears of the leaving before the end
        // of the team, and Await would discard the first while looking for the second.
        Assert.Empty(Await(stranger, Reason.TeamSomebodyLeaved).Members);
        Assert.Empty(Await(stranger, Reason.TeamDisposed).Members);
        Assert.Equal((int)RequestErrorCode.TeamNotFound, _friend.Try(BATTLE_TEAM_JOIN, _join));
    }

    /// <summary>
    /// Events with another reason are read and dropped, so a test must wait for reasons in the
    /// order in which they are sent.
    /// </summary>
    static BattleTeam Await(BareClient client, Reason reason)
    {
        while (true)
            if (client.Event<BattleTeamUpdate>(MSP.Event.TEAM_UPDATE) is var update && update.Reason == reason)
                return update.Team;
    }

    /// <summary>Queue that never makes a match by itself; the test decides when there is one.</summary>
    sealed class WaitingRoom : IMatchmaker
    {
        public HashSet<long> Waiting { get; } = [];

        public bool IsSearching(long playerId) => Waiting.Contains(playerId);

        public void Leave(long playerId) => Waiting.Remove(playerId);

        public IReadOnlyList<Ticket> Join(string queue, IReadOnlyList<long> playerIds)
        {
            Waiting.UnionWith(playerIds);
            // Gives one ticket per player in the order of the ids; player 5 gets the ticket "5"
            // with the secret "secret 5".
            return [.. playerIds.Select(id => new Ticket($"{id}", $"secret {id}"))];
        }
    }
}
