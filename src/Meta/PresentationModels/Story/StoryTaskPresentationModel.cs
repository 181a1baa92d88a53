/*
 * Models one row of the story's task list from a quest's id, done flag and progress; texts,
 * rewards and the required amount are queried by id. The state follows from these values, and it
 * decides what a click does: claim the reward, open the screen for the task, or nothing. A
 * successful claim opens the reward and then raises OnClaimed, on which the list's owner looks for
 * completed chapters.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The order of the values matters: the task list sorts by it and then reverses the result.
/// </summary>
public enum StoryTaskState
{
    InProgress,
    Claim,
    Done,
}

/// <summary>The indentation of a task's row.</summary>
public enum StoryTaskPaddingState
{
    /// <summary>
    /// The task list assigns the indents to its rows in the order of these values.
    /// </summary>
    PaddingDefault,
    PaddingLeft,
    PaddingRight,
}

/// <summary>
/// One task of a chapter. The model has the state from when it was created; a change of the quest creates a new one.
/// </summary>
public interface IStoryTaskPresentationModel : IPoolablePresentationModel, IHighlightablePresentationModel, IDisposable
{
    int Id { get; }
    IReadOnlyList<IPoolablePresentationModel> Rewards { get; }
    ILabelModel? Header { get; }
    IProgressBarPresentationModel Progress { get; }
    StoryTaskState State { get; }

    /// <summary>
    /// The button that claims the reward, or opens the screen where the task can be done. Null for an unfinished task
    /// without such a screen.
    /// </summary>
    IButtonModel? ClaimButton { get; }
    StoryTaskPaddingState PaddingState { get; }
    string? IconPath { get; }
    bool AvailableToClaim { get; }
    IObservable<Unit> OnClaimed { get; }
    PendingCurrencyAnimationHandle CurrencyAnimationHandle { get; }

    /// <summary>
    /// Claims the reward of a finished task, or opens the screen where an unfinished one can be done.
    /// </summary>
    void Click();
}

public sealed class StoryTaskPresentationModel(
    int id,
    bool isDone,
    int progress,
    StoryTaskPaddingState paddingState,
    IMediator mediator,
    IRewardDataFactory rewardData,
    ILocalizationProvider localization,
    IMetaNavigator navigator,
    IPendingCurrencyAnimation pendingAnimation,
    IRewardCardModelFactory cards
) : IStoryTaskPresentationModel
{
    public const string CLAIM_ALIAS = "claim";

    readonly ReactiveProperty<bool> _isHighlighted = new(false);
    readonly ReactiveEvent<Unit> _onClaimed = new();
    IDisposable? _buttonClicks;
    /// <summary>
    /// Set as soon as a claim is sent and taken back if it fails. Meanwhile the state is Done, so a
    /// second click cannot claim again.
    /// </summary>
    bool _wasClaimed;

    public PoolableComponentType Type => PoolableComponentType.StoryTask;
    public int Id => id;
    public StoryTaskPaddingState PaddingState => paddingState;
    public IObservable<bool> IsHighlighted => _isHighlighted;
    public IObservable<Unit> OnClaimed => _onClaimed;
    public bool AvailableToClaim => State == StoryTaskState.Claim;
    /// <summary>
    /// Created at the first read and then kept, so its state name does not follow a later claim. A
    /// null result is not kept, and the next read tries again.
    /// </summary>
    public IButtonModel? ClaimButton => field ??= CreateButton();
    public IReadOnlyList<IPoolablePresentationModel> Rewards => field ??= CreateCards();

    /// <summary>
    /// With a condition of 5, progress 3 is InProgress, and 5 or 7 is Claim. Done is tested first,
    /// because a claimed quest can still meet its condition.
    /// </summary>
    public StoryTaskState State =>
        isDone || _wasClaimed ? StoryTaskState.Done
        : progress >= Condition ? StoryTaskState.Claim
        : StoryTaskState.InProgress;

    public ILabelModel? Header =>
        field ??= LabelModel.FromLabelWithPlaceholderModel(
            mediator.Dispatch(new QuestsQuery.GetQuestDescription(id)),
            localization
        );

    /// <summary>
    /// Progress beyond the condition is cut off, so 7 of 5 shows as 5 of 5.
    /// </summary>
    public IProgressBarPresentationModel Progress =>
        field ??= new ProgressBarPresentationModel(Math.Min(progress, Condition), Condition, state: "Default");

    public string? IconPath => field ??= PictureOf(mediator.Dispatch(new QuestsQuery.GetQuestImage(id)));

    public PendingCurrencyAnimationHandle CurrencyAnimationHandle =>
        field ??= new(pendingAnimation, CurrencyAnimationSourceType.AfterRewardWindowClaim);

    int Condition => mediator.Dispatch(new QuestsQuery.GetQuestCondition(id));
    ModuleName? Module => mediator.Dispatch(new QuestsQuery.GetGameModuleForQuest(id));

    public void SetHighlighted(bool highlighted) => _isHighlighted.Value = highlighted;

    /// <summary>
    /// The button and the list's selection both end up here. A done task, or an unfinished one
    /// without a module, ignores the click.
    /// </summary>
    public void Click()
    {
        if (AvailableToClaim)
            Claim();
        else if (State == StoryTaskState.InProgress && Module is { } module)
            navigator.ChangeModule(module);
    }

    /// <summary>
    /// Stops only the button's clicks; a claim already sent runs on.
    /// </summary>
    public void Dispose() => _buttonClicks?.Dispose();

    /// <summary>
    /// The item's image wins, and the hero's image is used only if the first is null or empty.
    /// </summary>
    static string? PictureOf(Models.FandraPass.QuestImage image) =>
        string.IsNullOrEmpty(image.ItemImage) ? image.HeroImage : image.ItemImage;

    void Claim()
    {
        _wasClaimed = true;
        // The animation is scheduled before the claim is sent. A quest without loot schedules
        // nothing.
        if (mediator.Dispatch(new QuestsQuery.GetQuestReward(id))?.Loot is { } loot)
            CurrencyAnimationHandle.ScheduleLoot(loot);

        // The request is not cancelled with this row, since the claim itself replaces the row.
        mediator
            .Dispatch(new QuestsCommand.ClaimReward(id, LootStorageType.Queue))
            .Subscribe(
                _ =>
                {
                    // The reward is opened before OnClaimed fires, because that event can queue
                    // chapter windows.
                    navigator.OpenReward();
                    _onClaimed.Raise();
                },
                _ => _wasClaimed = false
            );
    }

    ButtonModel? CreateButton()
    {
        // An unfinished task without a module has nothing to open, so it gets no button. A done
        // task still gets one, whose click does nothing.
        if (State == StoryTaskState.InProgress && Module == null)
            return null;

        var button = new ButtonModel(UiKeyCommand.Confirm, CLAIM_ALIAS, State.ToString());
        _buttonClicks = button.OnClick.Subscribe(_ => Click());
        return button;
    }

    List<IPoolablePresentationModel> CreateCards()
    {
        // Without a visual reward the row gets an empty list, which is kept like a filled one.
        if (mediator.Dispatch(new QuestsQuery.GetQuestVisualReward(id)) is not { } result)
            return [];
        return
        [
            .. rewardData
                .Create(result)
                .Select(reward => cards.CreateReward(reward, CardSizeType.Square, hideCount: false, showHidden: true)),
        ];
    }
}
