/*
 * Fills the open section with selectable tiles and keeps the tiles, the navigator and the preview
 * card in step. BuildSection runs for each section opened and replaces the tile map and the
 * navigator's contents. Pointer, keyboard and direct selection all end in the tile's selection
 * model, whose subscriptions call SelectItem or HoverItem. Those two keep a single tile selected
 * or hovered and update the card.
 */
using Pexa.Meta.Models.Profile;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

// The tiles of the open section: one for each item that the player owns.
public sealed partial class ProfileModuleModel
{
    const int ROW_SIZE = 5;

    /// <summary>The tiles of the items that the player owns, by item id.</summary>
    readonly Dictionary<int, SelectionPresentationModel> _owned = [];
    readonly GridNavigator<int> _gridNavigator = new(
        ROW_SIZE,
        enableUpDownJump: false,
        enableLeftRightJump: true,
        keepDirectionOnEmpty: true,
        rotateCounterClockwise: false,
        inverseLeftRight: false,
        enableNearestJump: false
    );
    readonly ReactiveEvent<int> _selectElementWithGrid = new();
    RecycleCollectionPresentationModel? _gridModel;
    /// <summary>
    /// Stays at the last hovered item after the pointer leaves, so navigation continues from there.
    /// It may hold an id that has no tile.
    /// </summary>
    int _hoveredId;

    public IObservable<int> SelectElementWithGrid => _selectElementWithGrid;

    public void NavigateByGrid(GridNavDirection direction)
    {
        // An empty section has no first tile to fall back on, so First would throw below.
        if (_owned.Count == 0)
            return;

        // Starts from the first tile when the hovered id has none, as when the chosen item is not
        // among the owned ones.
        var next = _owned.ContainsKey(_hoveredId) ? _gridNavigator.MoveBy(_hoveredId, direction) : _owned.Keys.First();
        _owned[next].OnHoverEnter();
        _gridModel?.FocusItem(_gridNavigator.IndexOfRow(next));
    }

    public void SelectHoveredItem() => _owned.GetValueOrDefault(_hoveredId)?.Select();

    void BuildSection(
        CompositeDisposable disposables,
        IObserver<RecycleCollectionPresentationModel> observer,
        Section section
    )
    {
        // Leaves the previous section first: its badges count as seen, and its preview returns to
        // the chosen item, so a hovered item does not stay on the card.
        if (_open != null)
        {
            _open.ItemBadges.ConsumeAll();
            Preview(_open, _open.Chosen);
        }
        _open = section;
        _owned.Clear();
        _gridNavigator.Clear();

        var known = mediator.Dispatch(new ProfileQuery.GetAllProfileItems(section.Kind));
        // Drops unlocked ids that the item list does not contain, so no tile is made for them. The
        // order of the unlocked ids is kept.
        var owned = state.State.PlayerCustomization.GetAllUnlockedByType(section.Kind).Intersect(known).ToArray();
        var previews = mediator.Dispatch(new ProfileQuery.GetProfilePreviewList(section.Kind, owned));
        // Lazy: CreateTile runs, and fills _owned, only when the rows are spread into the grid
        // model below. Enumerate it once, since a second pass would create other tiles and replace
        // those in _owned.
        var tiles = owned.Select(id => CreateTile(disposables, section, id, previews[id]));
        if (owned.Length > 0)
            _gridNavigator.AddElementsOccupyWholeRows(owned, fillEmptyElements: true);

        // Seven items give a row of five and a row of two.
        var rows = tiles.Chunk(ROW_SIZE).Select(row => new PoolableScrollContainerModel(row, itemSizes));
        _gridModel = new([.. rows], keepPosition: true, itemSizes, contentCenter: true);
        observer.OnNext(_gridModel);

        // Set even if the chosen item has no tile; NavigateByGrid handles that case.
        _hoveredId = section.Chosen;
        if (!_owned.TryGetValue(section.Chosen, out var chosen))
            return;
        // Goes through the subscriptions made in CreateTile, so the other tiles and the card are
        // updated as for a player's own selection.
        chosen.Select();
        chosen.OnHoverEnter();
        _selectElementWithGrid.Raise(_gridNavigator.IndexOfRow(section.Chosen));
    }

    ProfileCustomizationElementModel CreateTile(
        CompositeDisposable disposables,
        Section section,
        int id,
        ProfileCustomizationPreview preview
    )
    {
        var selection = _owned[id] = new SelectionPresentationModel();
        // Reacts to true only, so the Deselect calls in SelectItem do not start another selection.
        disposables.Add(selection.OnSelection.Where(isSelected => isSelected).Subscribe(_ => SelectItem(section, id)));
        disposables.Add(selection.OnHover.Where(isHovered => isHovered).Subscribe(_ => HoverItem(section, id)));
        disposables.Add(
            selection.OnHover.Where(isHovered => !isHovered).Subscribe(_ => Preview(section, section.Chosen))
        );
        return new(preview, section.Kind, selection, decorationRequested: false, alias: null, section.ItemBadges, id);
    }

    void SelectItem(Section section, int id)
    {
        foreach (var other in TilesExcept(id))
            other.Deselect();
        section.Chosen = id;
        Preview(section, id);
    }

    void HoverItem(Section section, int id)
    {
        // The others leave first, because leaving puts the chosen item back on the card. The
        // preview of the hovered item must come last to replace it.
        foreach (var other in TilesExcept(id))
            other.OnHoverExit();
        _hoveredId = id;
        Preview(section, id);
    }

    IEnumerable<SelectionPresentationModel> TilesExcept(int id) =>
        _owned.Where(tile => tile.Key != id).Select(tile => tile.Value);
}
