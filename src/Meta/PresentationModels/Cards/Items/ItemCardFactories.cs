/*
 * Creates the cards of pickups, taunts and emoji, so that callers give just the item and how to
 * show it. The factories hold the shared services and pass them to the constructors. Cards for the
 * player's collection also get the player's state and a badge unit; reward cards get neither. Each
 * call returns a new card with its own selection and events, so a caller must keep the instance
 * whose events it observes.
 */
using Pexa.Meta.Models.Customization;

namespace Pexa.Meta.PresentationModels;

public interface ICustomizationPickupCardFactory
{
    /// <summary>
    /// The given subsectionType becomes the card's PickupSubsectionType unchanged. A reward card
    /// takes that value from the pickup's ClassType instead.
    /// </summary>
    ICustomizationPickupCardPresentationModel Create(int id, string subsectionType, CardSizeType size);
}

public sealed class CustomizationPickupCardFactory(
    IMediator mediator,
    RarityConfig rarityConfig,
    IReadOnlyStateContainer<Player> state,
    ICustomizationPickupNotificatorUnit badges
) : ICustomizationPickupCardFactory
{
    public ICustomizationPickupCardPresentationModel Create(int id, string subsectionType, CardSizeType size) =>
        new CustomizationPickupCardPresentationModel(id, subsectionType, size, mediator, rarityConfig, state, badges);
}

/// <summary>Creates the cards of taunts and emoji. Every wheel type other than taunts counts as emoji.</summary>
public interface IWheelCustomizationCardFactory
{
    ICustomizationCardPresentationModel Create(
        int id,
        CustomizationWheelType type,
        EmojiCardAnimationType animation,
        CardSizeType size
    );

    /// <summary>Creates the card that shows the item as a reward or in an offer.</summary>
    ICustomizationCardPresentationModel CreatePredefined(
        int id,
        CustomizationWheelType type,
        EmojiCardAnimationType animation,
        CardSizeType size
    );
}

public sealed class WheelCustomizationCardFactory(
    IMediator mediator,
    RarityConfig rarityConfig,
    IReadOnlyStateContainer<Player> state,
    ICustomizationTauntNotificatorUnit tauntBadges,
    ICustomizationEmojiNotificatorUnit emojiBadges
) : IWheelCustomizationCardFactory
{
    /// <summary>
    /// The animation matters to emoji alone. For example, id 7 with Taunt and Loop gives a taunt
    /// card and Loop is dropped, while id 7 with Emoji and Loop gives an emoji card that carries
    /// Loop.
    /// </summary>
    public ICustomizationCardPresentationModel Create(
        int id,
        CustomizationWheelType type,
        EmojiCardAnimationType animation,
        CardSizeType size
    ) =>
        type == CustomizationWheelType.Taunt
            ? new CustomizationTauntCardPresentationModel(id, size, mediator, rarityConfig, state, tauntBadges)
            : new CustomizationEmojiCardPresentationModel(
                id,
                size,
                mediator,
                rarityConfig,
                state,
                emojiBadges,
                animation
            );

    /// <summary>
    /// Without the player's state, these cards report RoadmapReward and are not chosen, even if the
    /// player owns the item and has it on the wheel.
    /// </summary>
    public ICustomizationCardPresentationModel CreatePredefined(
        int id,
        CustomizationWheelType type,
        EmojiCardAnimationType animation,
        CardSizeType size
    ) =>
        type == CustomizationWheelType.Taunt
            ? new RewardCustomizationTauntCardPresentationModel(id, size, mediator, rarityConfig)
            : new RewardCustomizationEmojiCardPresentationModel(id, size, mediator, rarityConfig, animation);
}

public interface IRewardPickupCardFactory
{
    /// <summary>
    /// Takes the pickup itself rather than an id, so the card needs no query to find its model. The
    /// pickup must not be null, because its Id is read while the card is constructed.
    /// </summary>
    IPickupCardPresentationModel Create(PickupModel pickup, CardSizeType size);
}

public sealed class RewardPickupCardFactory(IMediator mediator, RarityConfig rarityConfig) : IRewardPickupCardFactory
{
    public IPickupCardPresentationModel Create(PickupModel pickup, CardSizeType size) =>
        new RewardCustomizationPickupCardPresentationModel(pickup, mediator, rarityConfig, size);
}

public interface IRewardTauntCardFactory
{
    ITauntCardPresentationModel Create(int id, CardSizeType size);
}

public sealed class RewardTauntCardFactory(IMediator mediator, RarityConfig rarityConfig) : IRewardTauntCardFactory
{
    /// <summary>
    /// An unknown id doesn't show up here: the taunt is queried when the card's model is first
    /// read.
    /// </summary>
    public ITauntCardPresentationModel Create(int id, CardSizeType size) =>
        new RewardCustomizationTauntCardPresentationModel(id, size, mediator, rarityConfig);
}

public interface IRewardEmojiCardFactory
{
    IEmojiCardPresentationModel Create(int id, CardSizeType size);
}

public sealed class RewardEmojiCardFactory(IMediator mediator, RarityConfig rarityConfig) : IRewardEmojiCardFactory
{
    /// <summary>
    /// The animation is fixed to Loop. For an emoji reward with another animation, use
    /// CreatePredefined of the wheel factory.
    /// </summary>
    public IEmojiCardPresentationModel Create(int id, CardSizeType size) =>
        new RewardCustomizationEmojiCardPresentationModel(
            id,
            size,
            mediator,
            rarityConfig,
            EmojiCardAnimationType.Loop
        );
}
