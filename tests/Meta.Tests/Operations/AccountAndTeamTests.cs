/*
 * Runs account, team, tutorial, quest and cheat operations through a client session with its own
 * servers, then checks the client's player, the server's player or both. The tests build separate
 * sessions, so nothing carries over between them. Run and Ask carry out an operation and hand back
 * its results, while Refusal hands back the text of one that was turned down. Pushes from the
 * server arrive later than the command that caused them, so a test waits with Until, Settle or
 * Frames before it reads their effect.
 */
using Kestro.Networking.Proto;
using Pexa.Matchmaking;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Team;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.State;
using static Pexa.Meta.PresentationModels.CurrencyConstants;

namespace Pexa.Meta.Tests;

public sealed class AccountAndTeamTests
{
    [Fact]
    public void A_free_login_is_linked_at_once_and_can_be_unlinked()
    {
        using var session = new Session();
        var ask = new AccountQuery.GetAccounts([AuthType.Quorl]);
        var command = new AccountCommand.AddExtraAccount(
            new() { Type = AuthType.Quorl, Data = "test:Ann" },
            AuthType.Quorl
        );
        // The service ignores the token it is given and answers Ann, so the login needs no real
        // provider. It has to be registered before the command runs.
        session.Servers.Meta.Tokens.AddService(AuthType.Quorl, _ => "Ann");

        session.Run(command);
        var linked = Assert.Single(session.Run(ask)[0].AllAccounts);
        session.Run(new AccountCommand.UnlinkAccount(linked));

        Assert.Empty(session.Run(ask)[0].AllAccounts);
        // Data holds "test:Ann", so this fails as soon as the text of the command gives away the
        // login.
        Assert.DoesNotContain("Ann", command.ToString());
    }

    [Fact]
    public void An_erasure_is_planned_once_and_can_be_called_off()
    {
        using var session = new Session();

        session.Run(new AccountCommand.ScheduleProfileErase());
        Assert.False(session.Player.ScheduledEraseDate.IsEmpty());
        // The first request set the date, so a second one is refused until the plan is cancelled.
        Assert.Contains("already", session.Refusal(new AccountCommand.ScheduleProfileErase()));
        session.Run(new AccountCommand.CancelScheduledProfileErase());

        Assert.True(session.Player.ScheduledEraseDate.IsEmpty());
        session.AssertSamePlayer();
    }

    [Fact]
    public void A_team_follows_the_answers_and_the_pushes_of_the_server()
    {
        var notices = new RecordedNotices();
        using var session = new Session(notices.Bind);
        var team = session.Get<ITeamModel>();

        Assert.Equal("TeamNotFound", session.Refusal(new TeamCommand.JoinCommand("000000")));
        session.Run(new TeamCommand.CreateTeamCommand());
        Assert.Equal("blitz-coop-2p", team.MatchmakerQueue);

        session.Run(new CheatCommand.AddFakeTeammate(HeroID: 2, SkinID: 0));
        // The teammate joins through a push, so the team has to be polled before Members[1]
        // exists.
        session.Until(() => team.Team.Value.HasTeammates());
        // The creator stands at index 0 and the fake teammate at 1; kicking index 1 must leave no
        // teammates.
        session.Run(new TeamCommand.KickCommand(team.Team.Value!.Members[1].Id));
        session.Until(() => !team.Team.Value.HasTeammates());
        session.Run(new TeamCommand.LeaveCommand());

        Assert.False(team.HasTeam());
        // The refused join counts here too: its error goes back to the caller and must not also
        // show a notice.
        Assert.Empty(notices.Shown);
    }

    [Fact]
    public void A_shared_address_leads_the_team_into_its_match_once()
    {
        var connector = new RecordedConnector();
        using var session = new Session(services => services.Given<IGameServerConnector>(connector).Preferred());
        session.Run(new TeamCommand.CreateTeamCommand());

        // Two different ports make it visible which of the two pushes was followed.
        foreach (var port in (int[])[7001, 7002])
            session.Servers.Meta.Push(
                session.Player.PlayerId,
                MSP.Event.TEAM_STATUS_SHARE,
                new pexaDTO.SharedMatchmakingStatus { Ip = "127.0.0.1", Port = port }
            );
        session.Settle();
        // The pushes have arrived by now, yet the connection waits for a delay that the 360 frames
        // below let run out.
        Assert.Empty(connector.Ports);
        session.Frames(6 * 60);

        Assert.Equal([7001], connector.Ports);
    }

    [Fact]
    public void Tutorial_fights_are_counted_until_they_are_over_and_the_count_outlives_a_login()
    {
        using var session = new Session();

        // Select is lazy: the three commands run when ToList enumerates them, before the next
        // Start. Enumerating twice would count six fights.
        var counted = Enumerable
            .Range(0, 3)
            .Select(_ => session.Ask(new TutorialCommand.IncrementFightTutorialStepCommand()));
        // Two fights are counted, and the third finds the tutorial already over.
        Assert.Equal([true, true, false], counted.ToList());
        session.Start();

        Assert.Equal(FightTutorialProgress.Completed, session.Ask(new TutorialQuery.GetFightTutorialProgress()));
    }

    [Fact]
    public void A_match_tells_where_the_quests_stood_and_an_event_without_a_player_changes_nothing()
    {
        using var session = new Session();
        const int PlayTwoMatches = 1011;

        new HonestPlayer(session).PlayMatch(wins: true, queue: "arcade");
        var after = session.Player;
        session.Ask(new CoreCommand.SetBattleResult(new()));

        // The match moved the quest from 0 to 1. The empty result that followed must not replace
        // the remembered 0 with the present 1.
        Assert.Equal(0, session.Get<QuestRefreshEventHandler>().PreBattleQuestProgress[PlayTwoMatches]);
        Assert.Equal(1, after.QuestData.GetQuest(PlayTwoMatches).Progress);
        Assert.True(session.Ask(new ArcadeQuery.DoesRewardClaimed("arcade")));
        Assert.True(after == session.Player);
    }

    [Fact]
    public void After_each_cheat_the_client_has_what_the_server_has()
    {
        using var session = new Session();
        var loot = new pexaDTO.Loot
        {
            Currencies =
            {
                new pexaDTO.Currency { Type = RUBY, Amount = 5 },
            },
        };
        // Arguments such as the hero's DTO are read while the array is built, so they show the
        // player before the first cheat has run.
        Kestro.Mediator.IQueuedCommand[] cheats =
        [
            new CheatCommand.AddHeroExperience(session.Player.Heroes(0).ToDto(), 5),
            new CheatCommand.AddHeroShards(session.Ask(new HeroQuery.AllHeroes())[4], 3),
            new CheatCommand.AddPendingOrderCheat(2, UpdateState: true),
            new CheatCommand.CheatLootCommand(loot, Pending: false, pexaDTO.AssetsChangeReason.Cheat),
            new CheatCommand.UnlockCustomizationCheatCommand(pexaDTO.CustomizationType.Frame, 3),
            new CheatCommand.CheatPromoOffer(9003, 600, Versus: false, Reset: false),
            new CheatCommand.CheatRefreshShop(),
            new CheatCommand.CheatSetHeroPrestigeLevel(1, 1),
            new CheatCommand.CheatRefreshPrestigeBar(),
            new CheatCommand.SetPaidFandraPassCommand(true),
            new CheatCommand.ChangeBattleRating(12.5, 1, 4),
            new CheatCommand.CheatFinishBattle(1, pexaDTO.PlayerBattleStatus.Won, 3),
            new CheatCommand.CheatSocialProfileStatisticsCommand(1, 2, 3, 4),
            new CheatCommand.ChangePlatformCheatCommand("Standalone"),
            new CheatCommand.CheatSkipTutorial(),
        ];

        foreach (var cheat in cheats)
        {
            Assert.True(session.Run(cheat).Count == 1, $"{cheat} is refused.");
            // Comparing inside the loop makes a failure name the cheat after which the two sides
            // differ.
            session.AssertSamePlayer(cheat.ToString()!);
        }
    }

    /// <summary>
    /// Takes the place of the game's connector and notes the ports it is asked for, without opening
    /// a connection.
    /// </summary>
    sealed class RecordedConnector : IGameServerConnector
    {
        public List<int> Ports { get; } = [];

        public void RequestConnection(string ip, ushort port, MatchmakerTicket ticket) => Ports.Add(port);
    }
}
