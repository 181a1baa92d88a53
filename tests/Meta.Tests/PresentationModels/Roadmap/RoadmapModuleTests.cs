/*
 * Checks the style roadmap: the progress strip against the reward track, the claiming of rewards,
 * and that levels have content to show. Each test gets its module from Open, which grants the
 * points before the model is made, so the first recorded values already reflect them.
 */
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;

namespace Pexa.Meta.Tests;

public sealed class RoadmapModuleTests : IDisposable
{
    /// <summary>
    /// Gap added once per item. The strip is built with it and LengthOf adds it to both lists, so
    /// the two uses must agree.
    /// </summary>
    const float Space = 16;

    readonly Session _session = new();

    public void Dispose() => _session.Dispose();

    /// <summary>
    /// 90 points put the player at 4.5, inside the second bar (index 1). 9000 points reach 50,
    /// where no bar is marked, hence -1.
    /// </summary>
    [Theory]
    [InlineData(0, 0f, 0)]
    [InlineData(90, 4.5f, 1)]
    [InlineData(9000, 50f, -1)]
    public void The_bars_line_up_with_the_track_and_one_holds_the_player(int points, float position, int markedBar)
    {
        var model = Open(points);
        var track = model.RoadmapModel;
        var strip = model.ProgressBarsCollection(Space, 0, 0).Recorded()[0];
        var bars = strip.Items.OfType<RoadmapScrollProgressBarPresentationModel>().ToList();

        Assert.Equal(LengthOf(track), LengthOf(strip), 0.1f);
        Assert.All(bars, bar => Assert.Equal(position, bar.ProgressBarModel.LabelValue));
        Assert.Equal(markedBar, bars.FindIndex(bar => bar.ShowMarkerIcon));
        // The first and last match being the same index proves that no second bar carries the
        // marker.
        Assert.Equal(markedBar, bars.FindLastIndex(bar => bar.ShowMarkerIcon));

        static float LengthOf(IRecycleCollectionPresentationModel<IPoolablePresentationModel> list) =>
            list.Items.Sum(item => list.GetItemLength(item) + Space);
    }

    [Fact]
    public void Only_a_reward_that_waits_is_claimed_and_only_once()
    {
        var model = Open(points: 40);
        var levels = model.RoadmapModel.Items;
        var claimAll = model.ClaimAllRewardsButton.Recorded();
        var gold = _session.Balance(SessionEconomy.Gold);

        // 40 points reach levels 1 and 2 but not 3. The second click on level 1 and the click on
        // level 3 must pay nothing, so gold rises by 100 once.
        levels[1].Click();
        levels[1].Click();
        levels[3].Click();
        Assert.Equal(gold + 100, _session.Balance(SessionEconomy.Gold));

        // Level 2 is the one still waiting; once it is collected the button becomes null.
        claimAll[^1]!.Click();
        Assert.Null(claimAll[^1]);
        Assert.Equal(
            [RoadmapMilestoneState.Collected, RoadmapMilestoneState.Collected, RoadmapMilestoneState.Active],
            levels.Skip(1).Take(3).Select(level => level.GetCurrentState())
        );
        _session.AssertSamePlayer();
    }

    [Fact]
    public void Every_level_has_something_to_show()
    {
        // Item 0 is left out, as in the claiming test, where levels are counted from index 1.
        var levels = Open(points: 0).RoadmapModel.Items.Skip(1).ToList();

        Assert.All(levels.OfType<IRoadmapMilestonePresentationModel>(), level => Assert.NotNull(level.NameLabel));
        Assert.All(
            levels.OfType<IRoadmapMilestoneRankPresentationModel>(),
            rank => Assert.NotNull(rank.RewardPresentationModel)
        );
    }

    RoadmapModuleModel Open(int points)
    {
        var menus = _session.OpenMenus();
        _session.GrantPoints(RoadmapType.RM_STYLE, points);
        return menus.Make<RoadmapModuleModel>(menus.Make<RoadmapRewardLabelsFactory>());
    }
}
