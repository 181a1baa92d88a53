/*
 * Shows the pictures of a completed chapter and the next one, with the rewards of the completed
 * one. A click on the claim button sends the claim command; success raises OnClaimed and then
 * closes the window, while failure keeps it open for another try. In a preview the click only
 * closes it.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Story;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The window that shows a completed chapter, and claims its reward. It stays open until the claim has succeeded.
/// </summary>
public sealed class StoryChapterCompletedDialogData(
    int completedChapter,
    IMediator mediator,
    IRewardDataFactory rewardData,
    IRewardCardModelFactory cards
) : FullScreenPopupData
{
    public const string CLAIM_ALIAS = "claim";
    public const string STORY_CHAPTER_COMPLETED = "story_chapter";

    readonly ReactiveEvent<Unit> _onClaimed = new();
    /// <summary>
    /// Blocks further clicks while a claim is running. Only a failure resets it, since success
    /// closes the window.
    /// </summary>
    bool _isClaiming;

    public override FullScreenDialogType DialogType => FullScreenDialogType.StoryChapterCompleted;

    /// <summary>Whether the window is only a test, and its button just closes it.</summary>
    public bool IsPreview { get; init; }
    public IObservable<Unit> OnClaimed => _onClaimed;
    public string? PrevChapterImagePath => VisualsOf(completedChapter).DojoImage;
    public string? PrevChapterBg => VisualsOf(completedChapter).DojoBg;
    /// <summary>
    /// With completed chapter 3, the previous images come from chapter 3 and the new ones from
    /// chapter 4.
    /// </summary>
    public string? NewChapterImagePath => VisualsOf(completedChapter + 1).DojoImage;
    public string? NewChapterBg => VisualsOf(completedChapter + 1).DojoBg;

    public LabelModel ChapterTitleLabel { get; } =
        LabelModel.Alias(STORY_CHAPTER_COMPLETED, FormattableString.Invariant($"{completedChapter}"));

    /// <summary>
    /// The query's answer is keyed by chapter, and only this chapter's entry is kept. Each read
    /// builds new models.
    /// </summary>
    public IReadOnlyList<IPoolablePresentationModel> ChapterRewards =>
        [
            .. mediator
                .Dispatch(new StoryQuery.GetStoryChapterVisualReward(completedChapter))
                .Where(entry => entry.Key == completedChapter)
                .SelectMany(entry => rewardData.Create(entry.Value))
                .Select(reward => new RewardPresentationModel(reward, cards, mediator)),
        ];

    /// <summary>
    /// Each subscription creates its own button, and ending the subscription also stops listening
    /// to its clicks.
    /// </summary>
    public IObservable<IButtonModel> ClaimButton =>
        Observable.Create<IButtonModel>(observer =>
        {
            var button = new ButtonModel(UiKeyCommand.Continue, CLAIM_ALIAS);
            observer.OnNext(button);
            return button.OnClick.Where(_ => !_isClaiming).Subscribe(_ => Claim());
        });

    ChapterVisualSettings VisualsOf(int chapter) =>
        mediator.Dispatch(new StoryQuery.GetStoryChapterVisualSettings(chapter));

    void Claim()
    {
        if (IsPreview)
        {
            Close();
            return;
        }
        _isClaiming = true;
        mediator
            .Dispatch(new StoryCommand.ClaimStoryReward(completedChapter))
            .Subscribe(
                _ =>
                {
                    // Listeners hear of the claim before the window closes.
                    _onClaimed.Raise();
                    Close();
                },
                _ => _isClaiming = false
            );
    }
}
