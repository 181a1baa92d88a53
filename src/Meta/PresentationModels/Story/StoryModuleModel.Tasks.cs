/*
 * Builds the task list of the story screen and handles selection in it. A change of the quests or
 * the story progress, or a claimed chapter reward, leads to Rebuild, which replaces the rows,
 * their subscriptions and the navigator's elements together. Rebuilding pauses while a chapter
 * reward is unclaimed. Claiming a task makes the other half of the class look for such rewards.
 */
using Pexa.Meta.Models.Story;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

public sealed partial class StoryModuleModel
{
    /// <summary>
    /// Rows cycle through these values in order: rows 0, 1 and 2 get default, left and right, and
    /// row 3 starts again with default.
    /// </summary>
    static readonly StoryTaskPaddingState[] Indents = Enum.GetValues<StoryTaskPaddingState>();

    readonly CompositeDisposable _rows = [];
    RecycleCollectionPresentationModel? _list;

    /// <summary>
    /// Skip(1) drops the value that each Observe gives at once, since NowAndOnEach already makes
    /// the first list. That first build does not pass the filter, so Rebuild checks for an
    /// unclaimed chapter itself.
    /// </summary>
    public IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>?> Tasks =>
        Observable
            .Merge(
                state.Observe(player => player.QuestData).Skip(1).AsSignal(),
                state.Observe(player => player.PlayerProgress.Story).Skip(1).AsSignal(),
                _onStoryChapterComplete
            )
            // A completed chapter stays visible until its reward is claimed.
            .Where(_ => !UnclaimedChapters.Any())
            .NowAndOnEach(Rebuild);

    public IObservable<bool> AnyItemSelected =>
        Selection.CurrentSelected.Select(row => row != null).DistinctUntilChanged();

    SelectableElementsNavigator<IStoryTaskPresentationModel> Selection => field ??= CreateSelection();

    /// <summary>
    /// Without a selection, the first press only selects a row, whatever its direction.
    /// </summary>
    public void NavigateTo(GridNavDirection direction)
    {
        if (Selection.CurrentSelected.Value == null)
            SelectFirst();
        else
            Selection.MoveBy(direction);
    }

    public void ClickCurrentSelected() => Selection.CurrentSelected.Value?.Click();

    public void SelectFirst() => Selection.SelectFirst();

    public void Unselect() => Selection.Unselect();

    SelectableElementsNavigator<IStoryTaskPresentationModel> CreateSelection()
    {
        var grid = new GridNavigator<IStoryTaskPresentationModel>(
            elementsOnLine: 1,
            enableUpDownJump: false,
            enableLeftRightJump: false,
            keepDirectionOnEmpty: true,
            rotateCounterClockwise: false,
            inverseLeftRight: false,
            enableNearestJump: false
        );
        var selection = new SelectableElementsNavigator<IStoryTaskPresentationModel>(
            grid,
            new(rightFirst: true),
            row => !row.AvailableToClaim,
            row => row.OnClaimed
        );
        selection.SetOnSelected(row =>
        {
            _list?.FocusItem(grid.IndexOf(row));
            row.SetHighlighted(true);
        });
        selection.SetOnDeselected(row => row.SetHighlighted(false));
        return selection;
    }

    RecycleCollectionPresentationModel? Rebuild()
    {
        // Has to be read before the selection is cleared, so that a player who navigates by
        // selection gets one again in the new list.
        var hadSelection = Selection.CurrentSelected.Value != null;
        Selection.Unselect();
        Selection.Clear();
        // Clear disposes the old rows and their subscriptions but leaves the container usable,
        // which Dispose would not.
        _rows.Clear();

        var chapter = CurrentChapter;
        // If the points have reached chapter 3 but the reward of chapter 2 is unclaimed, the list
        // still shows chapter 2.
        if (chapter > 1 && !state.State.IsStoryRewardClaimed(chapter - 1))
            chapter--;
        if (IsTheEnd(chapter))
            return _list = null;

        var rows = QuestsOf(chapter)
            .Select((quest, i) => taskFactory.Create(quest, Indents[i % Indents.Length]))
            .ToList();
        foreach (var row in rows)
        {
            Selection.AddElementToTheEnd(row);
            _rows.Add(row);
            _rows.Add(row.OnClaimed.Subscribe(_ => ShowMissingReward()));
        }
        _list = new(rows, keepPosition: true, sizes);
        if (hadSelection)
            SelectFirst();
        return _list;
    }

    /// <summary>
    /// The quests of a chapter: first those that are done, then those that can be claimed, then the rest.
    /// </summary>
    IEnumerable<QuestInstanceInfo> QuestsOf(int chapter)
    {
        var quests = state.State.QuestData;
        // The enum's order is ascending, so Reverse puts Done first. It also flips equal states: A
        // in progress, B claimable, C in progress, D done becomes D, B, C, A.
        return mediator
            .Dispatch(new StoryQuery.GetStoryChapterQuests(chapter))
            .Where(info => quests.HasQuest(info.Id))
            .OrderBy(info => StateOf(quests.GetQuest(info.Id)))
            .Reverse();
    }

    StoryTaskState StateOf(Quest quest) =>
        quest.Done ? StoryTaskState.Done
        : BaseCompletedQuestNotificator.IsCompleted(quest, mediator) ? StoryTaskState.Claim
        : StoryTaskState.InProgress;
}
