using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>The rank's progress bar after a match, which fills with the style points that were won.</summary>
/// <param name="stylePoints">The player's style points before the reward.</param>
public sealed class LevelUpWidgetModel(
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    RewardData? rewardData,
    ICurrencyAnimationClaimModel animationModel,
    int stylePoints
)
{
    int _prevStylePoints = stylePoints;

    /// <summary>The reward of the next roadmap level; null after the last one.</summary>
    public RewardData? RewardData => rewardData;
    public IObservable<int> ObserveStylePoints => state.Observe(player => player.PlayerProgress.StylePoints);

    public IFlyableImageModel StylePointModel =>
        new FlyableImageModel(
            (int)RewardDataType.StylePoints,
            mediator.Dispatch(new RewardsQuery.GetRewardsIcons()).GetPath(RewardDataType.StylePoints) ?? "",
            animationModel
        );

    public void CachePrevStylePoints(int value) => _prevStylePoints = value;

    /// <summary>
    /// The style points that were last shown, and the points at which the current and the next level are reached. A
    /// level that doesn't exist has 0.
    /// </summary>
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
