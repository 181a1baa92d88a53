/*
 * Shows an emoji either as part of the player's collection or as a reward. Both cards load their
 * model by id through the mediator and pair it with the animation type they were created with. The
 * collection card takes state and badge from the player's data, while the reward card keeps the
 * base's fixed answers.
 */
using Pexa.Meta.Models.Customization;

namespace Pexa.Meta.PresentationModels;

public enum EmojiCardAnimationType
{
    None,
    Once,
    Loop,
}

public sealed record EmojiImagePresentationModel(EmojiModel EmojiModel, EmojiCardAnimationType AnimationType);

public interface IEmojiCardPresentationModel : ICustomizationCardPresentationModel
{
    EmojiImagePresentationModel EmojiImage { get; }
}

/// <summary>
/// The same notificator unit is passed on twice: whole, as the source of the badge, and through its
/// NewEmojiNotificator, which is told when the card is selected.
/// </summary>
public sealed class CustomizationEmojiCardPresentationModel(
    int id,
    CardSizeType size,
    IMediator mediator,
    RarityConfig rarityConfig,
    IReadOnlyStateContainer<Player> stateContainer,
    ICustomizationEmojiNotificatorUnit badges,
    EmojiCardAnimationType animation
)
    : BasePlayerCustomizationCardPresentationModel(
        id,
        mediator,
        rarityConfig,
        size,
        stateContainer,
        badges,
        badges.NewEmojiNotificator
    ),
        IEmojiCardPresentationModel
{
    public override PoolableComponentType Type => PoolableComponentType.EmojiCard;
    public override pexaDTO.CustomizationType CustomizationType => pexaDTO.CustomizationType.Emoji;
    public override IObservable<bool> Chosen => IsOnWheel(CustomizationWheelType.Emoji);
    /// <summary>
    /// Each reading makes a new record, but records compare by value, so two readings of one card
    /// are equal. The cast relies on GetModel returning an emoji; another model type would throw
    /// here.
    /// </summary>
    public EmojiImagePresentationModel EmojiImage => new((EmojiModel)Model, animation);

    protected override BaseCustomizationModel GetModel() => Mediator.Dispatch(new CustomizationQuery.GetEmojiById(Id));
}

public sealed class RewardCustomizationEmojiCardPresentationModel(
    int id,
    CardSizeType size,
    IMediator mediator,
    RarityConfig rarityConfig,
    EmojiCardAnimationType animation
) : BaseCustomizationCardPresentationModel(id, mediator, rarityConfig, size), IEmojiCardPresentationModel
{
    public override PoolableComponentType Type => PoolableComponentType.EmojiCard;
    public override pexaDTO.CustomizationType CustomizationType => pexaDTO.CustomizationType.Emoji;
    public EmojiImagePresentationModel EmojiImage => new((EmojiModel)Model, animation);

    protected override BaseCustomizationModel GetModel() => Mediator.Dispatch(new CustomizationQuery.GetEmojiById(Id));
}
