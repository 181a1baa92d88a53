namespace Pexa.Meta.PresentationModels;

/// <summary>Shows the player's rank, and their progress towards the next reward of the roadmap.</summary>
public sealed class LobbyRoadmapWidgetModel(
    IReadOnlyStateContainer<Player> container,
    IMediator mediator,
    IRoadmapRewardNotificatorUnit badge
)
{
    public IObservable<BadgeNotificationModel> Notification => badge.Model;
    public IObservable<int> ObserveStylePoints => container.Observe(player => player.PlayerProgress.StylePoints);

    public IObservable<IRoadmapRankLabelPresentationModel> RankLabel =>
        ObserveStylePoints.Select(points => mediator.RankLabelAt(points, showsPoints: false));

    /// <summary>Returns the points for the current level and for the next
    /// one. A level that doesn't exist has 0.</summary>
    public (int Min, int Max) GetRewardValue()
    {
        var level = mediator.Dispatch(new RoadmapQuery.GetCurrentRoadmapLevel());
        var costs = mediator.Dispatch(new RoadmapQuery.GetRoadmapLevelUpCost());
        return (costs.GetValueOrDefault(level), costs.FirstOrDefault(cost => cost.Key > level).Value);
    }
}
