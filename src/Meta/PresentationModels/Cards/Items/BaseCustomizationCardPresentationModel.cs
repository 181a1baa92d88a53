/*
 * Gives a view the data of one item's card: picture, name, rarity, background, ownership and
 * badge. A concrete card supplies its type and GetModel; the base loads the model on demand and
 * derives the rest from it. Click, NavigateTo and SetSelected feed the events and the property
 * that the card's owner observes. The variant for the player's collection reads ownership and
 * wheel slots from the state container and takes its badge from a notificator.
 */
using Pexa.Meta.Models.Customization;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The State of a card carries these names as strings, so renaming a member changes what
/// subscribers receive.
/// </summary>
public enum CustomizationCardState
{
    Unlocked,
    Locked,
    RoadmapReward,
}

/// <summary>The card of a pickup's skin, a taunt or an emoji.</summary>
public interface ICustomizationCardPresentationModel
    : ICardPresentationModel,
        ISelectablePresentationModel,
        INavigatablePresentationModel
{
    int Id { get; }
    string Image { get; }
    string Alias { get; }
    RaritySettings RaritySettings { get; }

    /// <summary>Emits the name of a <see cref="CustomizationCardState"/> once: the state
    /// at the time of reading this property.</summary>
    IObservable<string> State { get; }
    ICardBackgroundPresentationModel CardBackground { get; }
    LabelModel Label { get; }
    IObservable<BadgeNotificationModel> Notification { get; }
    void Click();
}

/// <summary>Base of the cards for items. Unless a subclass overrides it, the card shows its item as a reward:
/// not owned, not worn, without a badge.</summary>
public abstract class BaseCustomizationCardPresentationModel(
    int id,
    IMediator mediator,
    RarityConfig rarityConfig,
    CardSizeType size
) : ICustomizationCardPresentationModel
{
    readonly ReactiveEvent<Unit> _onClick = new();
    readonly ReactiveEvent<Unit> _onNavigate = new();
    readonly ReactiveProperty<bool> _selected = new();

    public abstract PoolableComponentType Type { get; }
    public abstract pexaDTO.CustomizationType CustomizationType { get; }
    public CardSizeType SizeType { get; set; } = size;
    public int Id => id;
    /// <summary>
    /// GetModel runs at the first reading, not in the constructor, and its result is kept, so
    /// picture, alias and rarity come from one instance. GetModel must not read this property, or
    /// the two would call each other without end.
    /// </summary>
    public BaseCustomizationModel Model => field ??= GetModel();
    public string Image => Model.ImagePath;
    public string Alias => Model.Alias;
    public LabelModel Label => LabelModel.Alias(Alias);
    public RaritySettings RaritySettings => field ??= rarityConfig.GetRaritySettings(Model.Rarity);
    public ICardBackgroundPresentationModel CardBackground =>
        field ??= new CardBackgroundPresentationModel(Model.Rarity);
    public IObservable<Unit> OnClick => _onClick;
    public IObservable<Unit> OnNavigate => _onNavigate;
    public IReadOnlyReactiveProperty<bool> Selected => _selected;
    public virtual IObservable<BadgeNotificationModel> Notification =>
        Observable.Return(BadgeNotificationModel.Inactive);
    public virtual IObservable<bool> Chosen => Observable.Return(false);
    public virtual IObservable<string> State => Observable.Return(nameof(CustomizationCardState.RoadmapReward));
    protected IMediator Mediator => mediator;

    /// <summary>
    /// Leaves Selected as it is; a listener has to call SetSelected if the click is to select the
    /// card.
    /// </summary>
    public void Click() => _onClick.Raise();

    public void NavigateTo() => _onNavigate.Raise();

    public virtual void SetSelected(bool selected) => _selected.Value = selected;

    protected abstract BaseCustomizationModel GetModel();
}

/// <summary>The card of an item in the player's collection. Selecting the card removes its badge.</summary>
public abstract class BasePlayerCustomizationCardPresentationModel(
    int id,
    IMediator mediator,
    RarityConfig rarityConfig,
    CardSizeType size,
    IReadOnlyStateContainer<Player> stateContainer,
    ICollectionNotificatorUnit badges,
    ICollectionNotificator newItems
) : BaseCustomizationCardPresentationModel(id, mediator, rarityConfig, size)
{
    public override IObservable<BadgeNotificationModel> Notification => badges.GetItemModel(Id);

    public override IObservable<string> State =>
        Observable.Return(IsOwned ? nameof(CustomizationCardState.Unlocked) : nameof(CustomizationCardState.Locked));

    protected IReadOnlyStateContainer<Player> StateContainer => stateContainer;
    /// <summary>
    /// A default item counts as owned before the player's state is asked, so its card is Unlocked
    /// even if no unlock is recorded for its id.
    /// </summary>
    bool IsOwned => Model.IsDefault || stateContainer.State.IsCustomizationUnlocked(CustomizationType, Id);

    /// <summary>
    /// Selected changes before the item's mark as new is consumed. Deselecting consumes nothing.
    /// </summary>
    public override void SetSelected(bool selected)
    {
        base.SetSelected(selected);
        if (selected)
            newItems.Consume(Id);
    }

    /// <summary>
    /// Looks at the wheel once, during the call, and emits that answer. After the wheel changes, a
    /// new call is needed to get the new value.
    /// </summary>
    protected IObservable<bool> IsOnWheel(CustomizationWheelType type) =>
        Observable.Return(stateContainer.State.IsWheelCustomizationEquipped(Id, type, out _));
}
