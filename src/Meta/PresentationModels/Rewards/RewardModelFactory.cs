/*
 * Turns reward data into the models that the reward windows list, passing on the card factory and
 * mediator that each model uses later. The overload for a whole reward drops the kinds without a
 * card and calls the single one for the rest.
 */
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

public interface IRewardModelFactory
{
    IRewardPresentationModel Create(
        RewardData rewardData,
        RewardPreset rewardPreset,
        bool hideCount,
        bool hideCountInner
    );

    /// <summary>Creates a model for each reward that has a card. Hero shards always show their count.</summary>
    IEnumerable<IRewardPresentationModel> Create(IRewardInfo rewardInfo, bool hideCount, bool hideCountInner);
}

public sealed class RewardModelFactory(IRewardCardModelFactory factory, IMediator mediator) : IRewardModelFactory
{
    public IRewardPresentationModel Create(
        RewardData rewardData,
        RewardPreset rewardPreset,
        bool hideCount,
        bool hideCountInner
    ) =>
        new RewardPresentationModel(
            rewardData,
            factory,
            mediator,
            rewardPreset,
            CardSizeType.Default,
            hideCount,
            hideCountInner
        );

    /// <summary>
    /// The query is lazy, so each enumeration creates new models; a caller that needs the same
    /// instances must store them in a list. For a hero shard, hideCountInner is passed as false
    /// even if the caller gave true.
    /// </summary>
    public IEnumerable<IRewardPresentationModel> Create(IRewardInfo rewardInfo, bool hideCount, bool hideCountInner) =>
        rewardInfo
            .AllRewards.Where(HasCard)
            .Select(reward =>
                Create(
                    reward,
                    RewardPreset.Default,
                    hideCount,
                    hideCountInner && reward.Type != RewardDataType.HeroShard
                )
            );

    /// <summary>
    /// RewardsDialogData shows these two kinds by other means: a token widget and an advertisement
    /// button.
    /// </summary>
    public static bool HasCard(RewardData reward) =>
        reward.Type is not (RewardDataType.TokenPoints or RewardDataType.Advertisement);
}
