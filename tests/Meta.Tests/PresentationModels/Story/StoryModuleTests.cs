/*
 * Checks the story module: which task the selection rests on, and how chapters follow one another.
 * The constructor makes the model from the menus and records its task lists. Rows reads the newest
 * list, so it reflects each claim at once. When the last chapter is finished the model publishes
 * null instead of a list, and that ends the long test.
 */
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;

namespace Pexa.Meta.Tests;

public sealed class StoryModuleTests : IDisposable
{
    readonly Session _session = new();
    readonly StoryModuleModel _model;
    readonly List<IRecycleCollectionPresentationModel<IPoolablePresentationModel>?> _lists;

    public StoryModuleTests()
    {
        var menus = _session.OpenMenus();
        _model = menus.Make<StoryModuleModel>(menus.Make<StoryTaskFactory>());
        _lists = _model.Tasks.Recorded();
    }

    /// <summary>
    /// Throws once the newest list is null, so it may be read only while a chapter is left.
    /// </summary>
    IStoryTaskPresentationModel[] Rows => [.. _lists[^1]!.Items.Cast<IStoryTaskPresentationModel>()];

    public void Dispose() => _session.Dispose();

    [Fact]
    public void The_selection_rests_only_on_tasks_that_can_be_claimed_and_moves_on_after_a_claim()
    {
        var isSelected = _model.AnyItemSelected.Recorded();
        _model.SelectFirst();
        // No task is finished yet, so there is nothing to select.
        Assert.False(isSelected[^1]);

        Finish(1011);
        Finish(1013);
        _model.SelectFirst();
        _model.ClickCurrentSelected();
        _session.Settle();

        Assert.Equal([1013, 1011, 1014, 1012], Rows.Select(row => row.Id));
        // Of the two finished tasks 1011 is the one still unclaimed, and the selection has moved
        // to it.
        Assert.Equal([false, true, false, false], Rows.Select(row => row.IsHighlighted.Recorded()[0]));
    }

    [Fact]
    public void Each_chapter_stays_until_its_reward_is_claimed_and_after_the_last_no_task_is_left()
    {
        // Has no upper bound; it ends when claiming a chapter's reward makes the model publish
        // null.
        for (var chapter = 1; _lists[^1] != null; chapter++)
        {
            // Copied to an array first, because the rows change while their tasks are claimed.
            var tasks = Rows.Select(row => row.Id).Order().ToArray();
            foreach (var id in tasks)
            {
                Finish(id);
                _session.Run(new QuestsCommand.ClaimReward(id, Models.LootStorageType.None));
            }
            // With all its tasks claimed the chapter still stands; only its own reward leads on.
            Assert.Equal(tasks, Rows.Select(row => row.Id).Order());

            _model.OnOpen();
            var claim = _session.AwaitDialog<StoryChapterCompletedDialogData>().ClaimButton.Recorded()[0];
            claim.Click();
            claim.Click();
            _session.AssertSamePlayer();
            Assert.True(_session.Player.IsStoryRewardClaimed(chapter));
        }

        // The picture of chapter 7 remains after the end, while progress and rewards are gone.
        Assert.Equal("chapter/7", _model.DojoPath.Recorded()[0]);
        Assert.Null(_model.Progress.Recorded()[0]);
        Assert.Null(_model.ChapterRewards.Recorded()[0]);
    }

    void Finish(int id) => _session.Run(new CheatCommand.AddQuestProgress(id, int.MaxValue));
}
