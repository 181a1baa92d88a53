/*
 * Turns the player's state into a list of selectable cards, and into streams that describe the
 * selected one; subclasses supply the wheel type and the item ids. Each rebuild creates new cards,
 * selects the one that has the previously selected id, refills the navigation grid and scrolls the
 * list. Names, rarity, buttons and hints derive from the selected card, and those that depend on
 * ownership or on the wheel's contents also refresh when the player's customization changes. The
 * bottom button enqueues the wheel dialog for the selected item.
 */
using Pexa.Platform;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

/// <summary>A tab of items that can be put on the wheel: taunts or emoji.</summary>
public abstract class BaseWheelCustomizationSectionModel(
    IScreenUtils screenUtils,
    IItemSizeProvider sizes,
    IReadOnlyStateContainer<Player> stateContainer,
    IDialogDataQueue dialogs,
    IWheelCustomizationCardFactory cardFactory,
    IMediator mediator,
    ILocalizationProvider localization
) : BaseCustomizationSectionModel(screenUtils), IDisposable
{
    const string EDIT_BUTTON_ALIAS = "customization_edit_button";

    readonly GridNavigator<ICustomizationCardPresentationModel> _grid = NewGrid<ICustomizationCardPresentationModel>(
        nearestJump: true
    );

    /// <summary>Null until the list is first built, and if the rules define no items.</summary>
    readonly ReactiveProperty<ICustomizationCardPresentationModel?> _selectedCard = new();

    public abstract CustomizationWheelType WheelCustomizationType { get; }

    /// <summary>
    /// The first aspect value is skipped, so that only later ones add rebuilds to those that
    /// CollectionUpdates triggers.
    /// </summary>
    public override IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>> CollectionModel =>
        CollectionObservableHelper.CreateCollectionObservable<
            IRecycleCollectionPresentationModel<IPoolablePresentationModel>,
            Unit
        >(
            (subscriptions, observer, _) => observer.OnNext(BuildList(subscriptions)),
            CollectionUpdates.Merge(OnUpdateAspect.Skip(1).AsSignal())
        );

    public override IObservable<string> SelectedItemNameAlias => SelectedCard.Select(card => card.Alias);
    public override IObservable<int> SelectedElementRarity => SelectedCard.Select(card => card.RaritySettings.RarityId);
    /// <summary>
    /// Marks an item that is already on the wheel, since the bottom button then offers editing
    /// instead.
    /// </summary>
    public override IObservable<IButtonModel?> MiddleButtonModel =>
        SelectedUpdates.Select(id => IsOnWheel(id) ? SelectedButton : null);
    public override IObservable<ILabelModel?> UnlockHint =>
        SelectedUpdates.Select(id => IsOwned(id) ? null : ItemUnlockHint);

    public override IObservable<IButtonModel?> BottomButtonModel
    {
        get
        {
            // Both buttons are listened to while the stream is subscribed, whichever is shown.
            // ButtonOf has to return these same instances, as clicks on any other button would go
            // unheard.
            var buttons = WithClicks(
                SelectedUpdates.Select(ButtonOf),
                SelectButton,
                () => ShowWheelPopup(CustomizeWheelWindowState.Select)
            );
            return WithClicks(buttons, EditButton, () => ShowWheelPopup(CustomizeWheelWindowState.Edit));
        }
    }

    protected IReadOnlyStateContainer<Player> StateContainer => stateContainer;
    protected IMediator Mediator => mediator;

    /// <summary>Ids of all items in this section, in the order of the list.</summary>
    protected abstract IEnumerable<int> AllItems { get; }

    /// <summary>Emits when another item is selected, but not when the list
    /// is rebuilt and the selection stays.</summary>
    protected IObservable<ICustomizationCardPresentationModel> SelectedCard =>
        _selectedCard.OfType<ICustomizationCardPresentationModel>().DistinctUntilChanged(card => card.Id);

    protected IObservable<int> Selected => SelectedCard.Select(card => card.Id);

    IButtonModel EditButton { get; } =
        new ButtonModel(LabelModel.Alias(EDIT_BUTTON_ALIAS), UiKeyCommand.Continue, ButtonState.Yellow);
    IObservable<Unit> CollectionUpdates => stateContainer.Observe(player => player.PlayerCustomization).AsSignal();
    /// <summary>
    /// Repeats the selected id when the customization changes, so that putting the item on the
    /// wheel swaps its buttons without a new selection.
    /// </summary>
    IObservable<int> SelectedUpdates => Selected.CombineLatest(CollectionUpdates, (id, _) => id);
    pexaDTO.CustomizationType OwnershipType => WheelCustomizationType.ConvertToCustomizationType();

    /// <summary>
    /// MoveBy returns the given card when it finds no other to move to. False while nothing is
    /// selected, which lets Navigate use the value without a null check.
    /// </summary>
    public override bool IsNextCardNavigationAvailable(GridNavDirection direction) =>
        _selectedCard.Value is { } card && _grid.MoveBy(card, direction) != card;

    public override void Navigate(GridNavDirection direction)
    {
        if (IsNextCardNavigationAvailable(direction))
            _grid.MoveBy(_selectedCard.Value!, direction).Click();
    }

    public void Dispose() => _selectedCard.Dispose();

    protected bool IsOwned(int id) => stateContainer.State.IsCustomizationUnlocked(OwnershipType, id);

    RecycleCollectionPresentationModel BuildList(CompositeDisposable subscriptions)
    {
        List<int> unlockedIds = [];
        List<int> lockedIds = [];
        stateContainer.State.FillCustomization(AllItems, OwnershipType, unlockedIds, lockedIds);
        var owned = unlockedIds.ConvertAll(CreateCard);
        var locked = lockedIds.ConvertAll(CreateCard);
        List<ICustomizationCardPresentationModel> cards = [.. owned, .. locked];
        foreach (var card in cards)
            subscriptions.Add(card.OnClick.Subscribe(_ => SelectCard(card)));
        // Cards are new objects after a rebuild, so the selection is carried over by id. If there
        // was none, or its id is gone, the first card is taken: an owned one if there is any,
        // otherwise a locked one, otherwise null.
        SelectCard(cards.Find(card => card.Id == _selectedCard.Value?.Id) ?? cards.FirstOrDefault());

        var list = new RecycleCollectionPresentationModel(
            LayOut(owned, locked, _grid, sizes),
            keepPosition: true,
            sizes
        );
        // Has to follow SelectCard: subscribing delivers the current selection at once, which
        // scrolls the new list to it.
        subscriptions.Add(SelectedCard.Subscribe(card => Focus(list, card)));
        return list;
    }

    ICustomizationCardPresentationModel CreateCard(int id) =>
        cardFactory.Create(id, WheelCustomizationType, EmojiCardAnimationType.None, CardSizeType.Customization);

    void SelectCard(ICustomizationCardPresentationModel? card)
    {
        // Deselecting comes first, so that a click on the card that is already selected still
        // leaves it marked.
        _selectedCard.Value?.SetSelected(false);
        _selectedCard.Value = card;
        card?.SetSelected(true);
    }

    bool IsOnWheel(int id) => stateContainer.State.IsWheelCustomizationEquipped(id, WheelCustomizationType, out _);

    /// <summary>
    /// An owned item on the wheel gets the edit button, an owned item off the wheel the select
    /// button, and one that isn't owned the locked button.
    /// </summary>
    IButtonModel ButtonOf(int id)
    {
        if (!IsOwned(id))
            return LockedButton;
        return IsOnWheel(id) ? EditButton : SelectButton;
    }

    /// <summary>
    /// Needs a selected card. The buttons that lead here are emitted only once there is one.
    /// </summary>
    void ShowWheelPopup(CustomizeWheelWindowState state) =>
        dialogs.Enqueue(
            new CustomizeWheelDialogData(
                _selectedCard.Value!.Id,
                WheelCustomizationType,
                state,
                cardFactory,
                mediator,
                stateContainer,
                localization
            )
        );
}
