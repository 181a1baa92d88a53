/*
 * Shows a taunt either as part of the player's collection or as a reward. Both cards load the
 * taunt by id through the mediator. The collection card also tells whether the taunt is on the
 * wheel and whether it is set for victory or defeat, while the reward card reports none of this.
 */
using Pexa.Meta.Models.Customization;

namespace Pexa.Meta.PresentationModels;

public interface ITauntCardPresentationModel : ICustomizationCardPresentationModel;

public interface ICustomizationTauntCardPresentationModel : ITauntCardPresentationModel
{
    bool WinPose { get; }
    bool DefPose { get; }
}

public sealed class CustomizationTauntCardPresentationModel(
    int id,
    CardSizeType size,
    IMediator mediator,
    RarityConfig rarityConfig,
    IReadOnlyStateContainer<Player> stateContainer,
    ICustomizationTauntNotificatorUnit badges
)
    : BasePlayerCustomizationCardPresentationModel(
        id,
        mediator,
        rarityConfig,
        size,
        stateContainer,
        badges,
        badges.NewTauntNotificator
    ),
        ICustomizationTauntCardPresentationModel
{
    public override PoolableComponentType Type => PoolableComponentType.TauntCard;
    public override pexaDTO.CustomizationType CustomizationType => pexaDTO.CustomizationType.Taunt;
    public override IObservable<bool> Chosen => IsOnWheel(CustomizationWheelType.Taunt);
    /// <summary>
    /// Compared with the player's state at each reading, without a notification when it changes.
    /// This, DefPose and Chosen are independent: if the victory and defeat taunts are both 5, the
    /// card with id 5 has both poses, on the wheel or not.
    /// </summary>
    public bool WinPose => StateContainer.State.PlayerCustomization.VictoryTaunt == Id;
    public bool DefPose => StateContainer.State.PlayerCustomization.DefeatTaunt == Id;

    protected override BaseCustomizationModel GetModel() => Mediator.Dispatch(new CustomizationQuery.GetTauntById(Id));
}

public sealed class RewardCustomizationTauntCardPresentationModel(
    int id,
    CardSizeType size,
    IMediator mediator,
    RarityConfig rarityConfig
) : BaseCustomizationCardPresentationModel(id, mediator, rarityConfig, size), ITauntCardPresentationModel
{
    public override PoolableComponentType Type => PoolableComponentType.TauntCard;
    public override pexaDTO.CustomizationType CustomizationType => pexaDTO.CustomizationType.Taunt;

    protected override BaseCustomizationModel GetModel() => Mediator.Dispatch(new CustomizationQuery.GetTauntById(Id));
}
