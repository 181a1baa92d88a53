using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>Creates the models that show the player's progress on the roadmap.</summary>
public interface IUpgradeWindowModelFactory
{
    /// <summary>Creates the window for a hero's next level. Call it before the hero levels up.</summary>
    FullScreenPopupData Create(IReadOnlyHeroUnitModel hero, pexaDTO.Loot loot);

    /// <summary>Creates the progress bar for a reward. Call it before the reward is added.</summary>
    LevelUpWidgetModel Create(pexaDTO.Loot loot);
}

public interface IUpgradeWindowDialogFactory
{
    FullScreenPopupData Create(IReadOnlyHeroUnitModel hero, pexaDTO.Loot loot);
}

public sealed class UpgradeWindowModelFactory(
    IMediator mediator,
    IRewardDataFactory rewardDataFactory,
    IReadOnlyStateContainer<Player> state,
    ICurrencyAnimationClaimModel claimModel,
    Lazy<IUpgradeWindowDialogFactory> upgradeWindows
) : IUpgradeWindowModelFactory
{
    public FullScreenPopupData Create(IReadOnlyHeroUnitModel hero, pexaDTO.Loot loot) =>
        upgradeWindows.Value.Create(hero, loot);

    public LevelUpWidgetModel Create(pexaDTO.Loot loot) =>
        new(state, mediator, GetNextRoadmapReward(), claimModel, state.State.PlayerProgress.StylePoints);

    RewardData? GetNextRoadmapReward()
    {
        var next = mediator.Dispatch(new RoadmapQuery.GetCurrentRoadmapLevel()) + 1;
        if (next >= mediator.Dispatch(new RoadmapQuery.GetRoadmapMaxLevel()))
            return null;
        var reward = mediator.Dispatch(new RoadmapQuery.GetRoadmapRewardVisualById(next));
        return reward == null ? null : rewardDataFactory.Create(reward).FirstOrDefault();
    }
}
