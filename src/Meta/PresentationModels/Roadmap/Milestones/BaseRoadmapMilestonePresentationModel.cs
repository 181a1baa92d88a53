using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

public enum RoadmapMilestoneState
{
    /// <summary>The player has not reached the level yet.</summary>
    Active,
    Collected,

    /// <summary>The level's reward can be claimed.</summary>
    Ready,
}

/// <summary>One level of the roadmap. Its index in the list of milestones is its level.</summary>
public interface IBaseRoadmapMilestonePresentationModel : IPoolablePresentationModel, IHighlightablePresentationModel
{
    int Level { get; }

    /// <summary>The number of style points at which the level is reached.</summary>
    int TargetPoints { get; }
    RoadmapMilestoneState GetCurrentState();
    void Click();
}

public abstract class BaseRoadmapMilestonePresentationModel(
    int level,
    IMediator mediator,
    IReadOnlyStateContainer<Player> stateContainer
) : IBaseRoadmapMilestonePresentationModel
{
    readonly ReactiveEvent<Unit> _highlightedUpdate = new();
    readonly ReactiveEvent<RoadmapMilestoneState> _onClick = new();
    bool _isHighlighted;

    public abstract PoolableComponentType Type { get; }
    public int Level => level;
    public int TargetPoints => mediator.Dispatch(new RoadmapQuery.GetRoadmapLevelUpCost())[level];
    public IObservable<bool> IsHighlighted => _highlightedUpdate.NowAndOnEach(() => _isHighlighted);
    public IObservable<RoadmapMilestoneState> State => stateContainer.ObservableState.Select(_ => GetCurrentState());

    /// <summary>Fires when the milestone is clicked, with its state. The owner claims the reward.</summary>
    public IObservable<RoadmapMilestoneState> OnClick => _onClick;

    public RewardData RewardData =>
        field ??= mediator.Dispatch(new RoadmapQuery.GetRoadmapRewardDataByLevel(level)) ?? new();

    protected IMediator Mediator => mediator;
    protected IReadOnlyStateContainer<Player> StateContainer => stateContainer;

    public RoadmapMilestoneState GetCurrentState()
    {
        if (stateContainer.State.IsRoadmapRewardClaimed(level))
            return RoadmapMilestoneState.Collected;
        var reached = mediator.Dispatch(new RoadmapQuery.GetCurrentRoadmapLevel());
        return reached < level ? RoadmapMilestoneState.Active : RoadmapMilestoneState.Ready;
    }

    public void Click() => _onClick.Raise(GetCurrentState());

    public void SetHighlighted(bool highlighted)
    {
        _isHighlighted = highlighted;
        _highlightedUpdate.Raise();
    }
}
