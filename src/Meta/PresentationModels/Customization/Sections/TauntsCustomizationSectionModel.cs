/*
 * Extends the shared wheel section with taunts as its items and with two toggles, one for the pose
 * after a win and one for the pose after a defeat. Each change of the selected taunt leads through
 * PoseToggle to a new toggle, or to null if the player doesn't own the taunt. A click on the
 * toggle ends in SetPose, which sends the command to set or remove the pose.
 */
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>The locker's tab of taunts. Besides going on the wheel, a taunt can
/// be the pose after a win or a defeat.</summary>
public sealed class TauntsCustomizationSectionModel(
    IScreenUtils screenUtils,
    IMediator mediator,
    IReadOnlyStateContainer<Player> stateContainer,
    IWheelCustomizationCardFactory cardFactory,
    IItemSizeProvider sizes,
    IDialogDataQueue dialogs,
    ILocalizationProvider localization,
    ICustomizationTauntNotificatorUnit badges
) : BaseWheelCustomizationSectionModel(screenUtils, sizes, stateContainer, dialogs, cardFactory, mediator, localization)
{
    const string WIN_POSE_TOGGLE_ALIASE = "winner_pose_toggle_label";
    const string DEF_POSE_TOGGLE_ALIASE = "defeated_pose_toggle_label";

    public IObservable<int> SelectedTaunt => Selected;
    public override CustomizationWheelType WheelCustomizationType => CustomizationWheelType.Taunt;
    public override IObservable<IToggleButtonModel?> WinPoseToggle => PoseToggle(CustomizationCommand.PoseType.Win);
    public override IObservable<IToggleButtonModel?> DefeatPoseToggle =>
        PoseToggle(CustomizationCommand.PoseType.Defeat);

    protected override IEnumerable<int> AllItems => Mediator.Dispatch(new CustomizationQuery.GetAllTaunts());

    public override void OnDeselectSection() => badges.ConsumeAll();

    /// <summary>
    /// The click subscription goes into the collection that the helper passes in, so the helper
    /// decides how long it lives.
    /// </summary>
    IObservable<IToggleButtonModel?> PoseToggle(CustomizationCommand.PoseType pose) =>
        CollectionObservableHelper.CreateCollectionObservable<IToggleButtonModel?, int>(
            (subscriptions, observer, taunt) =>
                observer.OnNext(IsOwned(taunt) ? CreateToggle(taunt, pose, subscriptions) : null),
            Selected
        );

    /// <summary>
    /// The starting value is read from the player's state once, at creation. If VictoryTaunt is 7
    /// and taunt 7 is selected, the win toggle starts on, while the defeat toggle does so only if
    /// DefeatTaunt is 7 too. The toggles use different keys because both can be offered for the
    /// same taunt.
    /// </summary>
    ToggleButtonModel CreateToggle(int taunt, CustomizationCommand.PoseType pose, CompositeDisposable subscriptions)
    {
        var worn = StateContainer.State.PlayerCustomization;
        var toggle =
            pose == CustomizationCommand.PoseType.Defeat
                ? new ToggleButtonModel(
                    worn.DefeatTaunt == taunt,
                    LabelModel.Alias(DEF_POSE_TOGGLE_ALIASE),
                    UiKeyCommand.OptionalButton6
                )
                : new ToggleButtonModel(
                    worn.VictoryTaunt == taunt,
                    LabelModel.Alias(WIN_POSE_TOGGLE_ALIASE),
                    UiKeyCommand.OptionalButton5
                );
        // The toggle's value is read when the click arrives and is taken as the wanted state, so
        // the toggle must have flipped before it raises OnClick.
        subscriptions.Add(toggle.OnClick.Subscribe(_ => SetPose(taunt, pose, toggle.Value.Value)));
        return toggle;
    }

    /// <summary>
    /// Removal names the pose without the taunt, because the player's state holds one taunt for
    /// each pose.
    /// </summary>
    void SetPose(int taunt, CustomizationCommand.PoseType pose, bool isOn)
    {
        if (isOn)
            Mediator.Dispatch(new CustomizationCommand.SetPoseCommand(taunt, pose));
        else
            Mediator.Dispatch(new CustomizationCommand.RemovePoseCommand(pose));
    }
}
