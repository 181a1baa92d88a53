namespace Pexa.Meta.PresentationModels;

/// <summary>The player's rank, and how far it is to the next reward of the roadmap.</summary>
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

    /// <summary>The points of the current level and of the next; 0 where there is none.</summary>
    public (int Min, int Max) GetRewardValue()
    {
        var level = mediator.Dispatch(new RoadmapQuery.GetCurrentRoadmapLevel());
        var costs = mediator.Dispatch(new RoadmapQuery.GetRoadmapLevelUpCost());
        return (costs.GetValueOrDefault(level), costs.FirstOrDefault(cost => cost.Key > level).Value);
    }
}
