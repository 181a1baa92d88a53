namespace Pexa.Meta.PresentationModels;

/// <summary>The gap in the strip under a rank.</summary>
public sealed class RoadmapSeparatorPresentationModel(bool newbie) : IDynamicSizePoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.RoadmapSeparator;

    public float GetSize() =>
        newbie ? NewbieRoadmapMilestoneRankPresentationModel.SIZE : RoadmapMilestoneRankPresentationModel.SIZE;
}

/// <summary>The bar under the levels between two ranks. It counts in levels; a whole one lies in the middle of its cell.</summary>
public sealed class RoadmapScrollProgressBarPresentationModel(
    float size,
    bool showMarkerIcon,
    IProgressBarPresentationModel bar
) : IDynamicSizePoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.RoadmapScrollProgressBar;

    /// <summary>The player is on this stretch.</summary>
    public bool ShowMarkerIcon => showMarkerIcon;
    public IProgressBarPresentationModel ProgressBarModel => bar;

    public float GetSize() => size;
}

/// <summary>Lays out the bars that run under the track, so that both line up when they scroll together.</summary>
/// <param name="space">Between two cells.</param>
/// <param name="leftOffset">How far a bar begins within its stretch.</param>
/// <param name="rightOffset">How far it ends within it.</param>
sealed class RoadmapStrip(
    IMediator mediator,
    int points,
    float cellSize,
    float space,
    float leftOffset,
    float rightOffset
)
{
    public List<IPoolablePresentationModel> Under(IReadOnlyList<IBaseRoadmapMilestonePresentationModel> track)
    {
        List<IPoolablePresentationModel> strip = [new RoadmapSeparatorPresentationModel(newbie: true)];
        var previousRank = 0;
        foreach (var rank in track.Skip(1).OfType<IRoadmapMilestoneRankPresentationModel>())
        {
            AddStretch(rank.Level - 1, isLast: false);
            strip.Add(new RoadmapSeparatorPresentationModel(newbie: false));
            previousRank = rank.Level;
        }
        AddStretch(track.Count - 1, isLast: true);
        return strip;

        void AddStretch(int last, bool isLast)
        {
            var count = last - previousRank;
            if (count == 0)
                return;

            var bar = BarFor(previousRank + 1, last);
            var value = bar.CurrentProgressValue;
            var holdsPlayer = value >= previousRank && (isLast || value <= bar.MaxValue);
            strip.Add(
                new RoadmapScrollProgressBarPresentationModel(count * cellSize + (count - 1) * space, holdsPlayer, bar)
            );
        }
    }

    ProgressBarPresentationModel BarFor(int first, int last)
    {
        var levelLength = cellSize + space;
        var min = first - (cellSize / 2 - leftOffset) / levelLength;
        var max = last + (cellSize / 2 - rightOffset) / levelLength;
        return new(PlayerPosition(), max, min, "Default");
    }

    /// <summary>His level, and the share of the way to the next.</summary>
    float PlayerPosition()
    {
        var level = mediator.Dispatch(new RoadmapQuery.GetCurrentRoadmapLevel());
        if (level == mediator.Dispatch(new RoadmapQuery.GetRoadmapMaxLevel()))
            return level;

        var costs = mediator.Dispatch(new RoadmapQuery.GetRoadmapLevelUpCost());
        float reachedAt = costs.GetValueOrDefault(level);
        return level + Math.Max(0, points - reachedAt) / (costs[level + 1] - reachedAt);
    }
}
