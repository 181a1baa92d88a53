using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>What shows how far a loot moves the player along the style road.</summary>
public interface IUpgradeWindowModelFactory
{
    /// <summary>The window for a hero's next level. Call it before he rises.</summary>
    FullScreenPopupData Create(IReadOnlyHeroUnitModel hero, pexaDTO.Loot loot);

    /// <summary>Call it before the loot is given.</summary>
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
