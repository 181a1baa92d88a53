using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>Shows the reward that it leads to.</summary>
public interface IRoadmapNavigationRewardButtonPresentationModel : IRoadmapNavigationButtonPresentationModel
{
    IRewardPresentationModel RewardModel { get; }
}

public sealed class RoadmapNavigationRewardButtonPresentationModel(
    RewardData rewardData,
    IMediator mediator,
    IRewardCardModelFactory cards
) : RoadmapNavigationButtonPresentationModel, IRoadmapNavigationRewardButtonPresentationModel
{
    public IRewardPresentationModel RewardModel =>
        field ??= new RewardPresentationModel(rewardData, cards, mediator, RewardPreset.Default, CardSizeType.Square);
}

public interface IRoadmapNavigationButtonFactory
{
    /// <summary>Null for a result that holds no reward.</summary>
    IRoadmapNavigationRewardButtonPresentationModel? CreateRewardNavigationButton(RewardResult rewardResult);
}

public sealed class RoadmapNavigationButtonFactory(
    IRewardDataFactory rewardData,
    IRewardCardModelFactory cards,
    IMediator mediator
) : IRoadmapNavigationButtonFactory
{
    public IRoadmapNavigationRewardButtonPresentationModel? CreateRewardNavigationButton(RewardResult rewardResult) =>
        rewardData.Create(rewardResult).FirstOrDefault() is { } reward
            ? new RoadmapNavigationRewardButtonPresentationModel(reward, mediator, cards)
            : null;
}
