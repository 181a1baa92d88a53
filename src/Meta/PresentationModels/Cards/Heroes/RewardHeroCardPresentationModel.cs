namespace Pexa.Meta.PresentationModels;

/// <summary>A card that shows a number of a hero's cards as a reward.</summary>
/// <param name="showOnCardReward">True in an offer. False in a reward
/// window, where the player has them already.</param>
public sealed class RewardHeroCardPresentationModel(
    int rewardCards,
    IReadOnlyHeroUnitModel unit,
    IReadOnlyStateContainer<Player> stateContainer,
    IMediator mediator,
    RaritySettings raritySettings,
    CardSizeType size,
    bool showOnCardReward
) : BaseHeroCardPresentationModel(unit, stateContainer, mediator, raritySettings)
{
    public override CardSizeType SizeType { get; set; } = size;
    public LabelModel? AdditionalReward =>
        showOnCardReward ? LabelModel.Literal(FormattableString.Invariant($"+{rewardCards}")) : null;

    /// <summary>Bar of the cards that the player has without this reward.</summary>
    public IProgressBarWithLabelPresentationModel AlwaysWhiteBar
    {
        get
        {
            var max =
                Mediator.Dispatch(new HeroQuery.GetHeroLevelUpSettings(HeroUnit))?.CardsToLevelUp ?? HeroUnit.Cards;
            var before = showOnCardReward ? HeroUnit.Cards : Math.Max(0, HeroUnit.Cards - rewardCards);
            return new ProgressBarWithLabelPresentationModel(
                new ProgressBarPresentationModel(before, max, 0, DefaultBarState)
            );
        }
    }

    public override IProgressBarPresentationModel CreateProgressBarModel(float current, float max) =>
        new ProgressBarWithAnimationPresentationModel(current - rewardCards, current, max);
}
