/*
 * Keeps the state of one foldable header in the list of pickups, and looks up the figures of its
 * class on demand. The model doesn't fold itself: Click only raises OnClick, and State changes
 * when the owner answers with SetState. Selection and interactivity are pushed in from outside in
 * the same way. Progress and Notification go through the mediator at each read, and Progress sends
 * no signal when its numbers change.
 */
using Engine.Entities;
using Pexa.Meta.Platform;

namespace Pexa.Meta.PresentationModels;

public enum PickupsSubsectionState
{
    DropdownOpened,
    DropdownClosed,
}

/// <summary>The header of one class of pickups. A click on it folds or unfolds the cards of the class.</summary>
public interface IPickupsSubsectionPresentationModel
    : IPoolablePresentationModel,
        INavigatablePresentationModel,
        ISelectablePresentationModel
{
    IReadOnlyReactiveProperty<PickupsSubsectionState> State { get; }
    ILabelModel NameLabel { get; }

    /// <summary>Number of owned skins, and of all skins in the class.</summary>
    FixedString32 Progress { get; }
    string SubsectionType { get; }

    /// <summary>True while the header or one of its cards is selected.</summary>
    IObservable<bool> IsInteractive { get; }
    IObservable<BadgeNotificationModel> Notification { get; }

    void Click();
    void SetSectionInteractive(bool isInteractive);
    void SetState(PickupsSubsectionState state);
}

public sealed class PickupsSubsectionPresentationModel(
    ILabelModel nameLabel,
    string subsectionType,
    bool isOpen,
    IMediator mediator,
    ICustomizationPickupNotificatorUnit badges
) : IPickupsSubsectionPresentationModel
{
    readonly ReactiveEvent<Unit> _onClick = new();
    readonly ReactiveEvent<Unit> _onNavigate = new();
    /// <summary>
    /// isOpen only gives the starting value. From then on SetState is the one way to change it.
    /// </summary>
    readonly ReactiveProperty<PickupsSubsectionState> _state = new(
        isOpen ? PickupsSubsectionState.DropdownOpened : PickupsSubsectionState.DropdownClosed
    );
    readonly ReactiveProperty<bool> _selected = new();
    readonly ReactiveProperty<bool> _isInteractive = new();

    public PoolableComponentType Type => PoolableComponentType.PickupsSubsection;
    public ILabelModel NameLabel => nameLabel;
    public string SubsectionType => subsectionType;
    public IReadOnlyReactiveProperty<PickupsSubsectionState> State => _state;
    public IReadOnlyReactiveProperty<bool> Selected => _selected;
    public IObservable<bool> IsInteractive => _isInteractive;
    /// <summary>
    /// A header can be selected but not chosen, so subscribers get a single false and then
    /// completion.
    /// </summary>
    public IObservable<bool> Chosen => Observable.Return(false);
    public IObservable<Unit> OnClick => _onClick;
    public IObservable<Unit> OnNavigate => _onNavigate;

    /// <summary>
    /// The class must be present in the result of GetAllPickupSkins, as the lookup has no fallback.
    /// With 3 of 12 skins unlocked, the arguments are 3 and 12.
    /// </summary>
    public FixedString32 Progress =>
        FixedStringExtensions.CreateProgress(
            mediator.Dispatch(new CustomizationQuery.GetUnlockedPickupsCountByClass(subsectionType)),
            mediator.Dispatch(new CustomizationQuery.GetAllPickupSkins())[subsectionType].Count
        );

    public IObservable<BadgeNotificationModel> Notification =>
        badges.GetFilteredModel(
            mediator.Dispatch(new CustomizationQuery.GetUnlockedPickupsByType(subsectionType)),
            showCount: true
        );

    public void Click() => _onClick.Raise();

    public void NavigateTo() => _onNavigate.Raise();

    public void SetSelected(bool selected) => _selected.Value = selected;

    /// <summary>
    /// SetSelected doesn't touch this flag, and the model doesn't know its cards. The caller has to
    /// work out whether the header or a card is selected, and pass the result.
    /// </summary>
    public void SetSectionInteractive(bool isInteractive) => _isInteractive.Value = isInteractive;

    public void SetState(PickupsSubsectionState state) => _state.Value = state;
}
