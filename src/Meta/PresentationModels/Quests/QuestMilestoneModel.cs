/*
 * Holds what a view needs to draw one milestone. Only the state changes: it starts at the
 * constructor's value and moves to Done through ToClaimState, while the label, tooltip and final
 * mark stay fixed. Clicks run through two separate events, so a listener has to pick the stream
 * for the player's clicks or the one for clicks asked for by code.
 */
namespace Pexa.Meta.PresentationModels;

public enum QuestMilestoneState
{
    WeeklyUnavailable,
    WeeklyAvailable,
    Season,
    Done,
}

public enum QuestMilestoneType
{
    Weekly,
    Season,
}

/// <summary>A reward on the progress bar of weekly or season quests.</summary>
public sealed class QuestMilestoneModel(
    QuestMilestoneState state,
    QuestMilestoneType milestoneType,
    LabelModel index,
    QuestMilestoneTooltipData data,
    bool isFinal
) : IPoolablePresentationModel, IDisposable
{
    public const string FINAL = "SpecialReward";
    public const string DEFAULT = "Default";

    readonly ReactiveProperty<QuestMilestoneState> _state = new(state);
    readonly ReactiveEvent<Unit> _click = new();
    readonly ReactiveEvent<Unit> _externalClick = new();

    public PoolableComponentType Type => PoolableComponentType.QuestMilestone;
    public QuestMilestoneType MilestoneType => milestoneType;
    public LabelModel Index => index;
    public IObservable<QuestMilestoneState> State => _state;
    public IObservable<Unit> OnClick => _click;
    public IObservable<Unit> OnExternalClick => _externalClick;
    /// <summary>
    /// Hands out a delegate rather than the data itself; each call returns the same instance.
    /// </summary>
    public Func<TooltipData> TooltipData => () => data;
    public string FinalState => isFinal ? FINAL : DEFAULT;

    public void Click() => _click.Raise();

    /// <summary>Makes the view behave as if the player had clicked it.</summary>
    public void ExternalClick() => _externalClick.Raise();

    /// <summary>
    /// Sets Done whatever the current state is, so the caller decides when that is valid.
    /// </summary>
    public void ToClaimState() => _state.Value = QuestMilestoneState.Done;

    public void Dispose() => _state.Dispose();
}
