namespace Pexa.Meta.PresentationModels;

static class RoadmapRanks
{
    /// <summary>Creates the label of the rank that a player with the given style points has.</summary>
    public static IRoadmapRankLabelPresentationModel RankLabelAt(this IMediator mediator, int points, bool showsPoints)
    {
        var rank = mediator.Dispatch(new RoadmapQuery.GetRoadmapRankInfo(points));
        return new RoadmapRankLabelPresentationModel(rank.Icon, showsPoints ? points : null, rank.Alias);
    }
}
