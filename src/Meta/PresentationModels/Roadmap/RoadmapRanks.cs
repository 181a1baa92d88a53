namespace Pexa.Meta.PresentationModels;

static class RoadmapRanks
{
    /// <summary>The caption of the rank that goes with so many style points.</summary>
    public static IRoadmapRankLabelPresentationModel RankLabelAt(this IMediator mediator, int points, bool showsPoints)
    {
        var rank = mediator.Dispatch(new RoadmapQuery.GetRoadmapRankInfo(points));
        return new RoadmapRankLabelPresentationModel(rank.Icon, showsPoints ? points : null, rank.Alias);
    }
}
