namespace Pexa.Meta.PresentationModels;

/// <summary>The scrolling list of the roadmap's levels. It opens at the player's level.</summary>
public sealed class OrtellPathRoadmapPresentationModel(
    IReadOnlyList<IBaseRoadmapMilestonePresentationModel> items,
    bool keepPosition,
    IItemSizeProvider itemSizeProvider,
    IMediator mediator
)
    : BaseRecycleCollectionPresentationModel<IBaseRoadmapMilestonePresentationModel>(
        items,
        keepPosition,
        itemSizeProvider
    )
{
    public override int GetCurrentItemIndex() =>
        Math.Max(0, mediator.Dispatch(new RoadmapQuery.GetCurrentRoadmapLevel()) - 1);
}

/// <summary>The background pictures of the roadmap, each by the index of the milestone at which it begins.</summary>
public sealed class RoadmapBackgroundModel(IReadOnlyDictionary<int, string> indexesAndBackgrounds)
{
    public IReadOnlyDictionary<int, string> IndexesAndBackgrounds => indexesAndBackgrounds;
    public IReadOnlyList<int> Indexes { get; } = [.. indexesAndBackgrounds.Keys.Order()];
}
