using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>A navigation button that shows the reward to which it scrolls.</summary>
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
    /// <summary>Creates the button; null if the result has no reward.</summary>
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
