namespace Pexa.Meta.PresentationModels;

public interface IRoadmapRankLabelPresentationModel
{
    string Icon { get; }
    ILabelModel NameLabel { get; }
    ILabelModel? PointsCountLabel { get; }
}

/// <param name="name">The text alias of the rank's name.</param>
public sealed class RoadmapRankLabelPresentationModel(string icon, int? pointsCount, string name)
    : IRoadmapRankLabelPresentationModel
{
    public string Icon => icon;
    public ILabelModel NameLabel => LabelModel.Alias(name);
    public ILabelModel? PointsCountLabel => pointsCount is { } points ? new LabelModel(points) : null;
}
