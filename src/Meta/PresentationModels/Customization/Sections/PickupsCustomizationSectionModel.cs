/*
 * Shows pickup skins grouped by class, as foldable headers that each have rows of cards beneath.
 * Subscribing to the list creates headers and cards once; folding rebuilds only the rows and the
 * grid from them, then restores the selection. Headers and cards share one grid and one selected
 * element, while the skin last selected is kept apart, so that name, rarity and preview remain
 * when a header is selected. Folded classes, the current class and the last skin are fields that
 * outlast a subscription, and RestoreSelection relies on them.
 */
using Engine.Scenes;
using Pexa.Meta.Models.Customization;
using Pexa.Platform;
using Pexa.Utils.GridNavigator;
using Quorl;

namespace Pexa.Meta.PresentationModels;

/// <summary>The locker's tab of pickup skins. Each class of pickups has a header that folds its cards away. What is
/// folded and what is selected survive a change of tab.</summary>
public sealed class PickupsCustomizationSectionModel(
    IMediator mediator,
    IItemSizeProvider sizes,
    IScreenUtils screenUtils,
    IReadOnlyStateContainer<Player> state,
    ICustomizationPickupCardFactory cardFactory,
    PlayerPrefsBase prefs,
    IVirtualPromptButtonFactory promptButtons,
    IInputDeviceDetector inputDevices,
    ICustomizationPickupNotificatorUnit badges
) : BaseCustomizationSectionModel(screenUtils), ICustomizationPromptButtons, IDisposable
{
    public const UiKeyCommand FoldKey = UiKeyCommand.OptionalButton5;
    const int CARDS_IN_ONE_LINE = 4;

    /// <summary>
    /// A header and its cards, folded or not. Folding leaves these objects alone and only changes
    /// which of them become rows.
    /// </summary>
    sealed record Subsection(
        IPickupsSubsectionPresentationModel Header,
        ICustomizationPickupCardPresentationModel[] Cards
    );

    readonly GridNavigator<INavigatablePresentationModel> _grid = NewGrid<INavigatablePresentationModel>(
        nearestJump: true
    );
    /// <summary>
    /// Names of the folded classes. CreateSubsections reads it but doesn't clear it, which is how
    /// folding survives a change of tab.
    /// </summary>
    readonly HashSet<string> _closedClasses = [];
    readonly ReactiveEvent<Unit> _onFolded = new();
    /// <summary>
    /// Its order is the order of the classes in the list and in the grid.
    /// </summary>
    readonly OrderedDictionary<string, Subsection> _subsections = [];

    /// <summary>The selected header or card.</summary>
    readonly ReactiveProperty<INavigatablePresentationModel?> _selectedElement = new();

    /// <summary>Skin of the card that was selected last. Its preview stays while a header is selected.</summary>
    readonly ReactiveProperty<PickupModel?> _selectedSkin = new();
    /// <summary>
    /// Class of the element selected last, be it a header or a card; null until the first
    /// selection.
    /// </summary>
    string? _currentClass;
    /// <summary>
    /// Remembers the kind of the last selection, because CreateSubsections clears _selectedElement
    /// and RestoreSelection could no longer tell.
    /// </summary>
    bool _lastSelectIsCard;

    public IObservable<(int PickupType, int SkinId)> SelectedSkin => Skins.Select(skin => (skin.PickupType, skin.Id));

    /// <summary>
    /// Using ties the headers and cards to the subscription: they are created before the first
    /// build and their click handlers are disposed at the end. Each fold repeats only
    /// UpdateCollection.
    /// </summary>
    public override IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>> CollectionModel =>
        Observable.Using(
            CreateSubsections,
            _ =>
                CollectionObservableHelper.CreateCollectionObservable<
                    IRecycleCollectionPresentationModel<IPoolablePresentationModel>,
                    Unit
                >(
                    (subscriptions, observer, _) => observer.OnNext(UpdateCollection(subscriptions)),
                    _onFolded.NowAndOnEach(() => Unit.Default)
                )
        );

    public override IObservable<string> SelectedItemNameAlias => Skins.Select(skin => skin.Alias);
    public override IObservable<int> SelectedElementRarity => Skins.Select(skin => skin.Rarity);
    public override IObservable<IButtonModel?> BottomButtonModel =>
        WithClicks(CardUpdates.Select(ButtonOf), SelectButton, Equip);
    /// <summary>
    /// A header yields null from CardUpdates and therefore has no hint.
    /// </summary>
    public override IObservable<ILabelModel?> UnlockHint =>
        CardUpdates.Select(skin => skin == null || IsOwned(skin) ? null : ItemUnlockHint);

    IObservable<PickupModel> Skins => _selectedSkin.OfType<PickupModel>();

    /// <summary>Emits the skin of the selected card, or null for a header. Emits again
    /// when the player's collection changes.</summary>
    IObservable<PickupModel?> CardUpdates =>
        state
            .Observe(player => player.PlayerCustomization)
            .CombineLatest(_selectedElement, (_, element) => (element as IPickupCardPresentationModel)?.PickupModel);

    /// <summary>
    /// Happens without a gamepad: folding the class of the selected card keeps that card selected,
    /// though it is now in neither the list nor the grid.
    /// </summary>
    bool IsSelectionFoldedAway =>
        _selectedElement.Value is ICustomizationPickupCardPresentationModel card
        && _closedClasses.Contains(card.PickupSubsectionType);

    public override int GetItemsOnOneLine() => CARDS_IN_ONE_LINE;

    /// <summary>
    /// A card that is folded away can't be looked up in the grid, but navigation is still possible,
    /// since Navigate then goes to the header of its class.
    /// </summary>
    public override bool IsNextCardNavigationAvailable(GridNavDirection direction) =>
        IsSelectionFoldedAway || (_selectedElement.Value is { } element && _grid.MoveBy(element, direction) != element);

    public override void Navigate(GridNavDirection direction)
    {
        if (IsSelectionFoldedAway)
            SelectHeader(_subsections[_currentClass!].Header);
        else if (IsNextCardNavigationAvailable(direction))
            _grid.MoveBy(_selectedElement.Value!, direction).NavigateTo();
    }

    /// <summary>
    /// The key folds the class that contains the selection, even if a card is selected, by clicking
    /// its header. It does nothing until something has been selected.
    /// </summary>
    public IObservable<Unit> CreateSectionPromptButtons(SceneObject holder) =>
        Observable.Create<Unit>(_ =>
            promptButtons
                .Create(FoldKey, repeatOnHold: false, holder, clickSoundType: ClickSoundType.Common)
                .OnClick()
                .Where(_ => _currentClass != null)
                .Subscribe(_ => _subsections[_currentClass!].Header.Click())
        );

    public override void OnDeselectSection() => badges.ConsumeAll();

    public void Dispose()
    {
        _selectedElement.Dispose();
        _selectedSkin.Dispose();
    }

    CompositeDisposable CreateSubsections()
    {
        var subscriptions = new CompositeDisposable();
        _subsections.Clear();
        // The old element belongs to the previous set of headers and cards. The current class and
        // the last skin are kept for RestoreSelection.
        _selectedElement.Value = null;
        foreach (var name in mediator.Dispatch(new CustomizationQuery.GetAllPickupSkins()).Keys)
        {
            var header = new PickupsSubsectionPresentationModel(
                LabelModel.Alias(name),
                name,
                !_closedClasses.Contains(name),
                mediator,
                badges
            );
            // Headers tell the two events apart: a click folds, navigation selects. For cards both
            // select.
            subscriptions.Add(header.OnClick.Subscribe(_ => SwitchSubsectionState(header)));
            subscriptions.Add(header.OnNavigate.Subscribe(_ => SelectHeader(header)));

            // ToArray fixes the instances. A lazy sequence would create new cards at each
            // enumeration, and those in the rows would lack the handlers attached below.
            var cards = SkinsOf(name)
                .Select(skin => cardFactory.Create(skin.Id, name, CardSizeType.Customization))
                .ToArray();
            foreach (var card in cards)
                subscriptions.Add(card.OnClick.Merge(card.OnNavigate).Subscribe(_ => SelectCard(card)));
            _subsections[name] = new(header, cards);
        }
        return subscriptions;
    }

    /// <summary>
    /// Skins of one pickup type stay together, with the default first: false sorts before true,
    /// hence the descending order. Rarity and then id order the rest.
    /// </summary>
    IEnumerable<PickupModel> SkinsOf(string pickupClass) =>
        mediator
            .Dispatch(new CustomizationQuery.GetPickupModelsByClass(pickupClass))
            .OrderBy(skin => skin.PickupType)
            .ThenByDescending(skin => skin.IsDefault)
            .ThenBy(skin => skin.Rarity)
            .ThenBy(skin => skin.Id);

    RecycleCollectionPresentationModel UpdateCollection(CompositeDisposable subscriptions)
    {
        // Rows and grid are filled side by side and have to agree, or navigation would lead
        // elsewhere than the list shows. An open class of six cards adds its header, a row of four
        // and a row of two; a folded one adds its header only.
        _grid.SetElementsOnLineAndClear(CARDS_IN_ONE_LINE);
        List<IPoolablePresentationModel> rows = [];
        foreach (var (name, (header, cards)) in _subsections)
        {
            rows.Add(header);
            _grid.AddElementsOccupyWholeRows(header);
            if (_closedClasses.Contains(name))
                continue;
            foreach (var row in cards.Chunk(CARDS_IN_ONE_LINE))
            {
                _grid.AddElementsOccupyWholeRows(row, fillEmptyElements: true);
                rows.Add(new PoolableScrollContainerModel(row, sizes));
            }
        }

        // Comes after the grid is filled and before the subscription below, which delivers the
        // restored selection at once and scrolls the new list to it.
        RestoreSelection();
        var list = new RecycleCollectionPresentationModel(rows, keepPosition: true, sizes);
        subscriptions.Add(
            _selectedElement
                .OfType<INavigatablePresentationModel>()
                .Subscribe(element => FocusWithFirstHeader(list, element))
        );
        return list;
    }

    static void FocusWithFirstHeader(RecycleCollectionPresentationModel list, INavigatablePresentationModel element)
    {
        Focus(list, element);
        // The first row of cards sits at index 1, right below the first header, so the list goes
        // to the very top to show both. If the first class is folded, index 1 may be another
        // header, which is left as it is.
        if (list.GetCurrentItemIndex() == 1 && list.Items[1] is PoolableScrollContainerModel)
            list.FocusItem(0);
    }

    void RestoreSelection()
    {
        // A gamepad moves on from the selected element, so that has to stay visible.
        var staysOnHeader = _currentClass != null && (_closedClasses.Contains(_currentClass) || !_lastSelectIsCard);
        // With other devices a card is selected again, even if its class is folded.
        if (staysOnHeader && inputDevices.CurrentDeviceType.Value.IsGamepad())
        {
            SelectHeader(_subsections[_currentClass!].Header);
            return;
        }

        var cards = _subsections.Values.SelectMany(subsection => subsection.Cards).ToList();
        // Tries the skin selected last, then the one equipped last, and otherwise takes the card
        // with the lowest id. Without any cards nothing is selected.
        var wanted = _selectedSkin.Value?.Id ?? prefs.GetLastEquippedPickup(defaultValue: -1);
        if ((cards.Find(card => card.Id == wanted) ?? cards.MinBy(card => card.Id)) is { } found)
            SelectCard(found);
    }

    void SelectHeader(IPickupsSubsectionPresentationModel header)
    {
        _lastSelectIsCard = false;
        SelectElement(header, header.SubsectionType);
    }

    void SelectCard(ICustomizationPickupCardPresentationModel card)
    {
        _lastSelectIsCard = true;
        SelectElement(card, card.PickupSubsectionType);
        // Only cards set the skin. SelectHeader leaves it, so the streams based on Skins don't
        // change.
        _selectedSkin.Value = card.PickupModel;
    }

    void SelectElement<T>(T element, string pickupClass)
        where T : INavigatablePresentationModel, ISelectablePresentationModel
    {
        (_selectedElement.Value as ISelectablePresentationModel)?.SetSelected(false);
        // The previous element is deselected beforehand, so selecting the same one again leaves it
        // marked. Afterwards just the header of the element's class is interactive.
        _selectedElement.Value = element;
        element.SetSelected(true);

        _currentClass = pickupClass;
        foreach (var (name, subsection) in _subsections)
            subsection.Header.SetSectionInteractive(name == pickupClass);
    }

    void SwitchSubsectionState(PickupsSubsectionPresentationModel header)
    {
        var name = header.SubsectionType;
        // Add returns false if the class is already folded, in which case this click opens it.
        var closes = _closedClasses.Add(name);
        if (!closes)
            _closedClasses.Remove(name);
        header.SetState(closes ? PickupsSubsectionState.DropdownClosed : PickupsSubsectionState.DropdownOpened);
        // The set has to be up to date by now, because the rebuild that this triggers reads it to
        // decide which cards to leave out.
        _onFolded.Raise();

        // Folding a class consumes the badges of its unlocked pickups; opening it leaves them.
        if (closes)
            foreach (var id in mediator.Dispatch(new CustomizationQuery.GetUnlockedPickupsByType(name)))
                badges.NewPickupNotificator.Consume(id);
    }

    /// <summary>
    /// A default skin counts as owned without an entry in the player's collection.
    /// </summary>
    bool IsOwned(PickupModel skin) =>
        skin.IsDefault || state.State.IsCustomizationUnlocked(pexaDTO.CustomizationType.PickupSkin, skin.Id);

    /// <summary>
    /// Null hides the button while a header is selected.
    /// </summary>
    IButtonModel? ButtonOf(PickupModel? skin)
    {
        if (skin == null)
            return null;
        if (!IsOwned(skin))
            return LockedButton;
        return state.State.IsPickupSkinEquipped(skin.PickupType, skin.Id, skin.IsDefault)
            ? SelectedButton
            : SelectButton;
    }

    void Equip()
    {
        // Set by the time the select button can be seen, as that appears only for a selected card.
        var skin = _selectedSkin.Value!;
        mediator.Dispatch(new CustomizationCommand.ChangePickupCustomizationCommand(skin));
        // RestoreSelection falls back on this id when no skin has been selected yet.
        prefs.SetLastEquippedPickup(skin.Id);
    }
}
