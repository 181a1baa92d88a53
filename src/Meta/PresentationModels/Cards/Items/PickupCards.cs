/*
 * Shows a pickup's skin either as part of the player's collection or as a reward. The collection
 * card finds its model by id and follows the player's state to tell whether the skin is equipped.
 * The reward card is built around a pickup that the caller already has, and keeps the base's fixed
 * state.
 */
using Pexa.Meta.Models.Customization;

namespace Pexa.Meta.PresentationModels;

public interface IPickupCardPresentationModel : ICustomizationCardPresentationModel
{
    PickupModel PickupModel { get; }
}

public interface ICustomizationPickupCardPresentationModel : IPickupCardPresentationModel
{
    string PickupSubsectionType { get; }
    bool IsDefault { get; }
}

public sealed class CustomizationPickupCardPresentationModel(
    int id,
    string pickupSubsectionType,
    CardSizeType size,
    IMediator mediator,
    RarityConfig rarityConfig,
    IReadOnlyStateContainer<Player> stateContainer,
    ICustomizationPickupNotificatorUnit badges
)
    : BasePlayerCustomizationCardPresentationModel(
        id,
        mediator,
        rarityConfig,
        size,
        stateContainer,
        badges,
        badges.NewPickupNotificator
    ),
        ICustomizationPickupCardPresentationModel
{
    public override PoolableComponentType Type => PoolableComponentType.PickupCard;
    public override pexaDTO.CustomizationType CustomizationType => pexaDTO.CustomizationType.PickupSkin;
    public PickupModel PickupModel => (PickupModel)Model;
    public string PickupSubsectionType => pickupSubsectionType;
    public bool IsDefault => Model.IsDefault;

    /// <summary>
    /// Follows the player's state, so one subscription also hears of later equips, unlike the wheel
    /// cards, which answer once. The check needs the pickup's type and default flag, so evaluating
    /// it loads the model if nothing has read it yet.
    /// </summary>
    public override IObservable<bool> Chosen =>
        StateContainer.Observe(player => player.IsPickupSkinEquipped(PickupModel.PickupType, Id, IsDefault));

    protected override BaseCustomizationModel GetModel() => Mediator.Dispatch(new CustomizationQuery.GetPickupById(Id));
}

public sealed class RewardCustomizationPickupCardPresentationModel(
    PickupModel pickup,
    IMediator mediator,
    RarityConfig rarityConfig,
    CardSizeType size
) : BaseCustomizationCardPresentationModel(pickup.Id, mediator, rarityConfig, size), IPickupCardPresentationModel
{
    public override PoolableComponentType Type => PoolableComponentType.PickupCard;
    public override pexaDTO.CustomizationType CustomizationType => pexaDTO.CustomizationType.PickupSkin;
    public PickupModel PickupModel => pickup;
    public string PickupSubsectionType => pickup.ClassType;

    /// <summary>
    /// Hands back the constructor's pickup, so Model and PickupModel are the same instance and the
    /// mediator isn't asked.
    /// </summary>
    protected override BaseCustomizationModel GetModel() => pickup;
}
