using Pexa.Meta.Models;
using Pexa.Meta.Models.Profile;
using Pexa.Meta.Operations;
using Pexa.Meta.State;
using static Pexa.Meta.Operations.FandraPassQuery.GetAllUnclaimedRewardIds;
using static Pexa.Meta.Tests.SessionEconomy;

namespace Pexa.Meta.Tests;

public class ProgressOperationTests
{
    [Fact]
    public void Roadmap_rewards_are_claimed_one_by_one_or_all_at_once_and_never_twice()
    {
        using var session = new Session();
        Assert.Empty(session.Ask(new RoadmapQuery.GetUnclaimedRewardIndexes()));
        session.GrantPoints(RoadmapType.RM_STYLE, 70);

        session.Ask(new RoadmapCommand.ClaimRoadmapReward(1));
        session.Ask(new RoadmapCommand.ClaimRoadmapReward(1));
        session.Ask(new RoadmapCommand.ClaimRoadmapReward(2048));
        Assert.Equal(400, session.Balance(Gold));
        Assert.Equal([2, 3], session.Ask(new RoadmapQuery.GetUnclaimedRewardIndexes()));

        session.Ask(new RoadmapCommand.ClaimRoadmapReward());
        Assert.Empty(session.Ask(new RoadmapQuery.GetUnclaimedRewardIndexes()));
        Assert.True(session.Ask(new HeroQuery.IsHeroUnlocked(2)));
        session.AssertAgrees();

        session.Run(new PlayerDataCommands.UpdateSocialProfile(session.Player.PlayerId));
        Assert.Equal(3, session.Get<IPlayerSocialProfile>().CurrentProfile.OrtellPathLevel);
    }

    [Fact]
    public void Pass_levels_are_bought_with_their_spare_points_and_the_paid_track_opens_later()
    {
        using var session = new Session();
        IEnumerable<int> Waiting() =>
            session.Ask(new FandraPassQuery.GetAllUnclaimedRewardIds(UnclaimedRewardType.Both));
        session.GrantPoints(RoadmapType.RM_FANDRA_PASS, 50);

        Assert.Equal("Not enough currency", session.Refusal(new FandraPassCommand.FandraPassLevelUpCommand(3)));
        session.Run(new FandraPassCommand.FandraPassLevelUpCommand(2));
        Assert.Equal((250, 10), (session.Player.FandraPassSeason.Points, session.Balance(Ruby)));
        session.Refusal(new FandraPassCommand.FandraPassLevelUpCommand(1));

        session.Run(new FandraPassCommand.ClaimReward(1, paid: false));
        Assert.Equal(
            "Reward with id 1_False already claimed.",
            session.Refusal(new FandraPassCommand.ClaimReward(1, paid: false))
        );
        Assert.Equal([2], Waiting());

        session.Run(new FandraPassCommand.BuyFandraPassCommand(Plus: false));
        Assert.Equal([2, 1, 2], Waiting());
        session.Run(new FandraPassCommand.ClaimReward(claimAll: true, false));
        Assert.Empty(Waiting());
        Assert.Equal((500, 50), (session.Balance(Gold), session.Balance(Ruby)));
        session.AssertAgrees();
    }

    [Fact]
    public void Plus_ends_at_the_last_level_and_endless_boxes_follow_one_seed_within_their_daily_limit()
    {
        using var session = new Session();
        var box = new FandraPassCommand.ClaimReward(false, claimInfiniteReward: true);
        session.GrantPoints(RoadmapType.RM_FANDRA_PASS, 2_500);
        session.Run(new FandraPassCommand.BuyFandraPassCommand(Plus: true));
        Assert.Equal(30, session.Player.FandraPassSeason.Level);
        Assert.Equal("The endless reward is not reached yet", session.Refusal(box));

        session.GrantPoints(RoadmapType.RM_FANDRA_PASS, 800);
        for (var i = 0; i < 3; i++)
            session.Run(box);
        Assert.Equal("The endless reward has reached the limit", session.Refusal(box));
        session.AssertAgrees();

        session.Skip(TimeSpan.FromDays(1));
        session.Run(new FandraPassCommand.UpdateFandraPass());
        Assert.True(session.Ask(new FandraPassQuery.IsFandraPassInfiniteRewardLimitAvailable()));
        session.AssertAgrees();
    }

    [Fact]
    public void A_new_season_delivers_what_was_left_on_the_old_track()
    {
        using var session = new Session();
        var season = session.Player.FandraPassSeason.Id;
        session.GrantPoints(RoadmapType.RM_FANDRA_PASS, 200);

        session.Skip(TimeSpan.FromDays(28));
        Assert.Equal(season + 1, session.Ask(new FandraPassQuery.GetFandraPassIdByTime()));
        session.Run(new FandraPassCommand.UpdateFandraPass());
        session.AcceptOrders();

        Assert.Equal((season + 1, 0), (session.Player.FandraPassSeason.Id, session.Player.FandraPassSeason.Level));
        Assert.Equal(500, session.Balance(Gold));
        session.AssertAgrees();
    }

    [Fact]
    public void A_full_endless_box_is_sent_after_a_season_too()
    {
        using var session = new Session();
        session.GrantPoints(RoadmapType.RM_FANDRA_PASS, 3_200);
        session.Run(new FandraPassCommand.ClaimReward(claimAll: true, claimInfiniteReward: false));

        session.Skip(TimeSpan.FromDays(28));
        session.Run(new FandraPassCommand.UpdateFandraPass());

        Assert.Single(session.Player.GetUnacceptedOrders());
        session.AssertAgrees();
    }

    [Fact]
    public void Only_finished_quests_are_claimed_and_an_ad_finishes_one()
    {
        using var session = new Session();
        var ids = session
            .Player.QuestData.GetQuests(QuestType.DAILY_QUEST)
            .Where(quest => !quest.Premium)
            .Select(quest => quest.Id)
            .ToArray();
        session.Run(new CheatCommand.AddQuestProgress(ids[0], Goal(session, ids[0])));
        session.Run(new CheatCommand.AddQuestProgress(ids[1], Goal(session, ids[1]) - 1));
        var ad = session.Ask(new AdvertisementQuery.GenerateAdvertisingLoot(pexaDTO.AdPlace.AdQuestSkip));
        session.Run(
            new AdvertisementCommand.ConfirmAdvertisement(pexaDTO.AdPlace.AdQuestSkip, ad, LootStorageType.None, ids[2])
        );

        session.Ask(new QuestsCommand.ClaimAllQuestRewards(QuestType.DAILY_QUEST, LootStorageType.None));
        session.Settle();

        Assert.Equal([true, false, true], ids.Select(id => session.Player.IsQuestClaimed(id)));
        Assert.Equal((400, 2), (session.Balance(Gold), session.Player.FandraPassSeason.Level));
        Assert.Equal(
            $"Quest with id {ids[0]} already claimed.",
            session.Refusal(new QuestsCommand.ClaimReward(ids[0], default))
        );
        session.AssertAgrees();

        session.Skip(TimeSpan.FromDays(1));
        session.Run(new QuestsCommand.RefreshQuests());
        session.AssertAgrees();
    }

    [Fact]
    public void The_quests_of_a_chapter_open_the_next_one_and_its_reward()
    {
        using var session = new Session();
        foreach (var quest in session.Ask(new StoryQuery.GetStoryChapterQuests(1)))
        {
            session.Run(new CheatCommand.AddQuestProgress(quest.Id, Goal(session, quest.Id)));
            session.Run(new QuestsCommand.ClaimReward(quest.Id, LootStorageType.None));
        }
        Assert.Equal(2, session.Player.PlayerProgress.Story.Level);

        session.Run(new StoryCommand.ClaimStoryReward(1));

        Assert.True(session.Ask(new HeroQuery.IsHeroUnlocked(3)));
        Assert.Equal("Story reward 1 already claimed.", session.Refusal(new StoryCommand.ClaimStoryReward(1)));
        session.AssertAgrees();
    }

    static int Goal(Session session, int quest) => session.Ask(new QuestsQuery.GetQuestCondition(quest));
}
