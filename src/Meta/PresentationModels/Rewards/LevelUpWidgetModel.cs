using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>The rank bar after a match, into which the style points run.</summary>
/// <param name="stylePoints">Before the reward.</param>
public sealed class LevelUpWidgetModel(
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    RewardData? rewardData,
    ICurrencyAnimationClaimModel animationModel,
    int stylePoints
)
{
    int _prevStylePoints = stylePoints;

    /// <summary>What the next level of the road gives; none at its end.</summary>
    public RewardData? RewardData => rewardData;
    public IObservable<int> ObserveStylePoints => state.Observe(player => player.PlayerProgress.StylePoints);

    public IFlyableImageModel StylePointModel =>
        new FlyableImageModel(
            (int)RewardDataType.StylePoints,
            mediator.Dispatch(new RewardsQuery.GetRewardsIcons()).GetPath(RewardDataType.StylePoints) ?? "",
            animationModel
        );

    public void CachePrevStylePoints(int value) => _prevStylePoints = value;

    /// <summary>The points last shown, and those at which this level and the next are reached; 0 for a level that there is not.</summary>
    public (int Previous, int CurrentCost, int NextCost) GetRewardValue()
    {
        var level = mediator.Dispatch(new RoadmapQuery.GetCurrentRoadmapLevel());
        var costs = mediator.Dispatch(new RoadmapQuery.GetRoadmapLevelUpCost());
        return (_prevStylePoints, costs.GetValueOrDefault(level), costs.FirstOrDefault(cost => cost.Key > level).Value);
    }

    public RoadmapRankLabelPresentationModel GetRankLabel()
    {
        var rank = mediator.Dispatch(new RoadmapQuery.GetRoadmapRankInfo());
        return new(rank.Icon, pointsCount: null, rank.Alias);
    }
}
