/*
 * Turns a reward into the model of its card. The public methods settle what differs between
 * screens (size, count, hidden cards), and apart from the advertisement, roadmap hero and offer
 * cards they end in CreateShown, which picks the model by the reward's type. Customizations go on
 * to CreateItem, which chooses again by the kind of item. Only CreateRoadmapReward and
 * CreateReward look at IsHidden, through HiddenTypeOf; the others show the reward face up. Hero
 * cards and shards get their hero and rarity from FindHero.
 */
using Pexa.Meta.Models.Loot;
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.PresentationModels;

/// <summary>Creates the card for a reward, with a method for each screen that shows rewards. Rewards of token points or
/// advertisements have no card: asking for it throws.</summary>
public interface IRewardCardModelFactory
{
    IPoolablePresentationModel CreateRoadmapReward(RewardData reward, bool hideCount, CardSizeType sizeType);
    IPoolablePresentationModel CreateRewardWindowReward(RewardData reward);
    IPoolablePresentationModel CreateRewardWindowAdsCard(AdsCardState state);
    IPoolablePresentationModel CreatePassPurchaseReward(RewardData reward);

    /// <param name="showHidden">True shows a hidden reward as the back of a card.</param>
    IPoolablePresentationModel CreateReward(
        RewardData reward,
        CardSizeType cardSizeType,
        bool hideCount,
        bool showHidden
    );
    IPoolablePresentationModel CreateHeroCardInsideOfferReward(RewardData reward, CardSizeType cardSizeType);
}

public sealed class RewardCardModelFactory(
    IHeroUnitsCollection heroes,
    RarityConfig rarityConfig,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    ILocalizationProvider localization,
    IRewardTauntCardFactory taunts,
    IRewardEmojiCardFactory emoji,
    IRewardPickupCardFactory pickups,
    IPendingCurrencyAnimation pendingAnimation
) : IRewardCardModelFactory
{
    public IPoolablePresentationModel CreateRoadmapReward(RewardData reward, bool hideCount, CardSizeType sizeType)
    {
        // This check comes first, because the hero branch below would reveal a hidden hero. The
        // back has the default size and no count, so sizeType and hideCount have no effect on it.
        if (HiddenTypeOf(reward) is { } hiddenType)
            return new HiddenCardPresentationModel(hiddenType, CardSizeType.Default);

        if (reward.Type != RewardDataType.HeroCard)
            return CreateShown(reward, sizeType, hideCount);

        // The roadmap has its own model for hero cards, which takes neither a size nor a count.
        // The two parameters therefore matter only for the other types.
        var (hero, rarity) = FindHero(reward.HeroCard!.HeroId);
        return new RoadmapHeroCardRewardPresentationModel(hero, rarity);
    }

    public IPoolablePresentationModel CreateRewardWindowReward(RewardData reward) =>
        CreateShown(reward, CardSizeType.Default, hideCount: false);

    public IPoolablePresentationModel CreateRewardWindowAdsCard(AdsCardState state) => new AdsCardModel(state);

    public IPoolablePresentationModel CreatePassPurchaseReward(RewardData reward) =>
        CreateShown(reward, CardSizeType.Square, hideCount: false);

    /// <summary>
    /// A card back needs both showHidden and a type that HiddenTypeOf knows; otherwise the reward
    /// is shown face up, even if IsHidden is set. For example, a hidden shard reward with an amount
    /// of 20 becomes a back with a label made from 20, or with no label if hideCount is true.
    /// </summary>
    public IPoolablePresentationModel CreateReward(
        RewardData reward,
        CardSizeType cardSizeType,
        bool hideCount,
        bool showHidden
    ) =>
        showHidden && HiddenTypeOf(reward) is { } hiddenType
            ? new HiddenCardPresentationModel(
                hiddenType,
                cardSizeType,
                hideCount ? null : new LabelModel(reward.Amount())
            )
            : CreateShown(reward, cardSizeType, hideCount);

    /// <summary>
    /// Reads HeroCard without looking at the reward's type, so the caller must pass a reward that
    /// has one. This is the only path that sets isOnOffer.
    /// </summary>
    public IPoolablePresentationModel CreateHeroCardInsideOfferReward(RewardData reward, CardSizeType cardSizeType) =>
        CreateHeroCard(reward.HeroCard!, cardSizeType, isOnOffer: true);

    /// <summary>
    /// Only hero cards and shards have a back. A hidden reward of another type gives null, which
    /// callers treat like a reward that isn't hidden.
    /// </summary>
    static HiddenCardType? HiddenTypeOf(RewardData reward) =>
        reward switch
        {
            { IsHidden: true, Type: RewardDataType.HeroCard } => HiddenCardType.HiddenHero,
            { IsHidden: true, Type: RewardDataType.HeroShard } => HiddenCardType.HiddenShard,
            _ => null,
        };

    /// <summary>
    /// The type decides which part of the reward is read, so that part must be filled in. Hero
    /// cards and customizations have no use for hideCount. Of a customization's ids only the first
    /// gets a card, and an empty list throws.
    /// </summary>
    IPoolablePresentationModel CreateShown(RewardData reward, CardSizeType size, bool hideCount) =>
        reward.Type switch
        {
            RewardDataType.Currency => new ResourceCardModel(
                reward.Currency!,
                mediator,
                size,
                pendingAnimation,
                hideCount
            ),
            RewardDataType.HeroShard => CreateShard(reward.HeroShard!, size, hideCount),
            RewardDataType.HeroCard => CreateHeroCard(reward.HeroCard!, size, isOnOffer: false),
            RewardDataType.StylePoints => new StylePointsCardModel(
                reward.Amount(),
                mediator,
                size,
                pendingAnimation,
                hideCount
            ),
            RewardDataType.FandraPassPoints => new FandraPassPointsCardModel(
                reward.Amount(),
                mediator,
                size,
                pendingAnimation,
                hideCount
            ),
            RewardDataType.Customization => CreateItem(
                (CustomizationType)reward.ProfileCustomization!.Type,
                reward.ProfileCustomization.Ids[0],
                size
            ),
            _ => throw new ArgumentOutOfRangeException(nameof(reward), reward.Type, "This type of reward has no card."),
        };

    HeroShardRewardPresentationModel CreateShard(pexaDTO.HeroShard shard, CardSizeType size, bool hideCount)
    {
        var (hero, rarity) = FindHero(shard.HeroId);
        return new(hero, rarity, state, mediator, size, hideCount);
    }

    RewardHeroCardPresentationModel CreateHeroCard(pexaDTO.HeroCard card, CardSizeType size, bool isOnOffer)
    {
        var (hero, rarity) = FindHero(card.HeroId);
        return new(card.Count, hero, state, mediator, rarity, size, isOnOffer);
    }

    /// <summary>
    /// Avatars, frames and backgrounds share one model, built from a profile preview. A pickup is
    /// looked up here because its factory takes the result of the query, while the taunt and emoji
    /// factories take the id.
    /// </summary>
    IPoolablePresentationModel CreateItem(CustomizationType type, int id, CardSizeType size) =>
        type switch
        {
            CustomizationType.Avatar or CustomizationType.Frame or CustomizationType.Bg => CreateProfileItem(
                type,
                id,
                size
            ),
            CustomizationType.PickupSkin => pickups.Create(
                mediator.Dispatch(new CustomizationQuery.GetPickupById(id)),
                size
            ),
            CustomizationType.Taunt => taunts.Create(id, size),
            CustomizationType.Emoji => emoji.Create(id, size),
            _ => throw new ArgumentOutOfRangeException(nameof(type), type, "This type of item has no card."),
        };

    CustomizationRewardModel CreateProfileItem(CustomizationType type, int id, CardSizeType size)
    {
        var preview = mediator.Dispatch(new ProfileQuery.GetProfilePreviewSingle(type, id));
        // One label serves both the element and the card around it.
        var name = LabelModel.FromLabelWithPlaceholderModel(preview.Alias, localization);
        return new(
            new RewardProfileCustomizationElementModel(preview, type, decorationRequested: true, name),
            name,
            size
        );
    }

    (IReadOnlyHeroUnitModel Hero, RaritySettings Rarity) FindHero(int id)
    {
        // The rarity comes from the hero's static model, as the reward carries only the hero's id.
        var hero = heroes.CollectionMap[id];
        return (hero, rarityConfig.GetRaritySettings(hero.StaticHeroModel.Rarity));
    }
}
