namespace Pexa.Meta.PresentationModels;

/// <summary>The gap between two progress bars, under a milestone with a rank.</summary>
public sealed class RoadmapSeparatorPresentationModel(bool newbie) : IDynamicSizePoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.RoadmapSeparator;

    public float GetSize() =>
        newbie ? NewbieRoadmapMilestoneRankPresentationModel.SIZE : RoadmapMilestoneRankPresentationModel.SIZE;
}

/// <summary>
/// The progress bar under the levels between two ranks. Its unit is a level, and a whole number is the middle of that
/// level's cell.
/// </summary>
public sealed class RoadmapScrollProgressBarPresentationModel(
    float size,
    bool showMarkerIcon,
    IProgressBarPresentationModel bar
) : IDynamicSizePoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.RoadmapScrollProgressBar;

    /// <summary>Whether the player's level is on this bar.</summary>
    public bool ShowMarkerIcon => showMarkerIcon;
    public IProgressBarPresentationModel ProgressBarModel => bar;

    public float GetSize() => size;
}

/// <summary>Lays out the progress bars under the milestones, so that both line up when they scroll together.</summary>
/// <param name="space">The gap between two cells.</param>
/// <param name="leftOffset">The gap between a bar's left end and the edge of its first cell.</param>
/// <param name="rightOffset">The gap between a bar's right end and the edge of its last cell.</param>
sealed class RoadmapStrip(
    IMediator mediator,
    int points,
    float cellSize,
    float space,
    float leftOffset,
    float rightOffset
)
{
    public List<IPoolablePresentationModel> CreateBars(IReadOnlyList<IBaseRoadmapMilestonePresentationModel> milestones)
    {
        List<IPoolablePresentationModel> bars = [new RoadmapSeparatorPresentationModel(newbie: true)];
        var previousRank = 0;
        foreach (var rank in milestones.Skip(1).OfType<IRoadmapMilestoneRankPresentationModel>())
        {
            AddBar(rank.Level - 1, isLast: false);
            bars.Add(new RoadmapSeparatorPresentationModel(newbie: false));
            previousRank = rank.Level;
        }
        AddBar(milestones.Count - 1, isLast: true);
        return bars;

        void AddBar(int last, bool isLast)
        {
            var count = last - previousRank;
            if (count == 0)
                return;

            var bar = BarFor(previousRank + 1, last);
            var value = bar.CurrentProgressValue;
            var holdsPlayer = value >= previousRank && (isLast || value <= bar.MaxValue);
            bars.Add(
                new RoadmapScrollProgressBarPresentationModel(count * cellSize + (count - 1) * space, holdsPlayer, bar)
            );
        }
    }

    ProgressBarPresentationModel BarFor(int first, int last)
    {
        var levelLength = cellSize + space;
        var min = first - (cellSize / 2 - leftOffset) / levelLength;
        var max = last + (cellSize / 2 - rightOffset) / levelLength;
        return new(PlayerLevel(), max, min, "Default");
    }

    /// <summary>The player's level with a fraction for the progress towards the next one.</summary>
    float PlayerLevel()
    {
        var level = mediator.Dispatch(new RoadmapQuery.GetCurrentRoadmapLevel());
        if (level == mediator.Dispatch(new RoadmapQuery.GetRoadmapMaxLevel()))
            return level;

        var costs = mediator.Dispatch(new RoadmapQuery.GetRoadmapLevelUpCost());
        float levelStart = costs.GetValueOrDefault(level);
        return level + Math.Max(0, points - levelStart) / (costs[level + 1] - levelStart);
    }
}
