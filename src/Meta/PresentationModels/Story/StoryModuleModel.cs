/*
 * Presents the story screen: the points decide the rewards and the progress bar, and the level
 * decides the title and the pictures. ShowMissingReward queues a window for each completed chapter
 * with an unclaimed reward; it runs when the screen opens, after a task is claimed and after a
 * window reports its claim. That report also raises the signal on which the task list is rebuilt.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Story;

namespace Pexa.Meta.PresentationModels;

public sealed partial class StoryModuleModel(
    IStoryTaskFactory taskFactory,
    IItemSizeProvider sizes,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    IRewardDataFactory rewardData,
    IRewardCardModelFactory cards,
    IToastPublisher toasts,
    IDialogDataQueue dialogs
) : IStoryModuleModel, IDisposable
{
    public const string ENTER_DOJO_TOAST = "enter_dojo_toast";
    public const string CHAPTER_ALIAS = "season_quests";

    readonly SerialDisposable _chapterClaim = new();
    readonly ReactiveEvent<Unit> _onStoryChapterComplete = new();

    public IObservable<ICommonCollectionControlModel<IPoolablePresentationModel>?> ChapterRewards =>
        Points.Select(ChapterAt).Select(chapter => IsTheEnd(chapter) ? null : RewardsOf(chapter));

    public IObservable<IProgressBarPresentationModel?> Progress => Points.Select(BarAt);

    public IObservable<ILabelModel> ChapterLabel =>
        Levels.Select(level => LabelModel.Alias(CHAPTER_ALIAS, FormattableString.Invariant($"{level}")));

    public IObservable<string?> BackgroundPath => Visuals.Select(visuals => visuals.DojoBg);
    public IObservable<string?> DojoPath => Visuals.Select(visuals => visuals.DojoImage);

    IObservable<int> Points => state.Observe(player => player.PlayerProgress.Story.Points);
    IObservable<int> Levels => state.Observe(player => player.PlayerProgress.Story.Level);
    int CurrentChapter => ChapterAt(state.State.PlayerProgress.Story.Points);

    IObservable<ChapterVisualSettings> Visuals =>
        Levels.Select(level => mediator.Dispatch(new StoryQuery.GetStoryChapterVisualSettings(level)));

    /// <summary>
    /// At level 4 this checks chapters 1, 2 and 3. Max keeps the count from going negative at level
    /// 0, which Range would reject with an exception. The sequence is lazy, so each enumeration
    /// reads the current state.
    /// </summary>
    IEnumerable<int> UnclaimedChapters =>
        Enumerable
            .Range(1, Math.Max(0, state.State.PlayerProgress.Story.Level - 1))
            .Where(chapter => !state.State.IsStoryRewardClaimed(chapter));

    public void EnterDojo() => toasts.Publish(new ToastModel(LabelModel.Alias(ENTER_DOJO_TOAST)));

    public void OnOpen() => ShowMissingReward();

    public void Dispose()
    {
        Selection.Dispose();
        _rows.Dispose();
        _chapterClaim.Dispose();
    }

    int ChapterAt(int points) => mediator.Dispatch(new StoryQuery.GetCurrentStoryChapter(points));

    /// <summary>The last chapter has no tasks; it only shows the finished dojo.</summary>
    bool IsTheEnd(int chapter) => chapter >= mediator.Dispatch(new StoryQuery.GetStoryMaxChapter());

    void ShowMissingReward()
    {
        foreach (var chapter in UnclaimedChapters)
        {
            var popup = new StoryChapterCompletedDialogData(chapter, mediator, rewardData, cards);
            _chapterClaim.Disposable = popup.OnClaimed.Subscribe(_ =>
            {
                // The task list ignores changes while a reward is unclaimed, so it needs this
                // signal to check again after the claim.
                _onStoryChapterComplete.Raise();
                ShowMissingReward();
            });
            dialogs.Enqueue(popup);
        }
    }

    /// <summary>
    /// Unlike the chapter window, this keeps all entries of the answer, ordered by their key.
    /// </summary>
    CommonCollectionModel RewardsOf(int chapter) =>
        new(
            mediator
                .Dispatch(new StoryQuery.GetStoryChapterVisualReward(chapter))
                .OrderBy(entry => entry.Key)
                .SelectMany(entry => rewardData.Create(entry.Value))
                .Select(reward => new RewardPresentationModel(reward, cards, mediator, RewardPreset.Roadmap))
        );

    /// <summary>
    /// The costs are totals from the start of the story, so the chapter's own start is subtracted
    /// from both numbers. If costs[2] is 100 and costs[3] is 250, then 130 points in chapter 2 show
    /// as 30 of 150. Chapter 1 starts at 0 and needs no entry of its own.
    /// </summary>
    IProgressBarPresentationModel? BarAt(int points)
    {
        var chapter = ChapterAt(points);
        if (IsTheEnd(chapter))
            return null;

        var costs = mediator.Dispatch(new StoryQuery.GetStoryLvlUpCost());
        var start = chapter == 1 ? 0 : costs[chapter];
        return new ProgressBarPresentationModel(points - start, costs[chapter + 1] - start, state: "Default");
    }
}
