using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>A level at which no new rank begins.</summary>
public interface IRoadmapMilestonePresentationModel : IBaseRoadmapMilestonePresentationModel
{
    IObservable<RoadmapMilestoneState> State { get; }
    IPoolablePresentationModel RewardModel { get; }
    RewardDataType RewardDataType { get; }

    /// <summary>The large icon of a currency; null for other rewards.</summary>
    string? RewardIcon { get; }
    ILabelModel? NameLabel { get; }
}

public sealed class RoadmapMilestonePresentationModel(
    int level,
    IRewardCardModelFactory cards,
    IRoadmapRewardLabelsFactory labels,
    IMediator mediator,
    IReadOnlyStateContainer<Player> stateContainer
) : BaseRoadmapMilestonePresentationModel(level, mediator, stateContainer), IRoadmapMilestonePresentationModel
{
    public override PoolableComponentType Type => PoolableComponentType.RoadmapMilestone;
    public RewardDataType RewardDataType => RewardData.Type;
    public ILabelModel? NameLabel => labels.CreateLabel(RewardData);

    public IPoolablePresentationModel RewardModel =>
        field ??= cards.CreateRoadmapReward(RewardData, hideCount: false, CardSizeType.Default);

    public string? RewardIcon =>
        field ??= RewardData.Currency is { } currency
            ? Mediator.Dispatch(new CurrencyQuery.GetCurrencySettingsByType(currency.Type))?.BigIcon
            : null;
}
