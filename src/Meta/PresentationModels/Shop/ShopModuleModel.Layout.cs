/*
 * Builds the shop list from scratch on each update. BuildOfferList clears the old collections,
 * subscribes to the events that call for the next build, and then adds the sections one by one.
 * AddSection fills the cells, the navigation grid and the section maps in the same pass, so that
 * scrolling, tabs and highlight agree. The paddings and highlight subscriptions come last, because
 * they read what that pass has filled.
 */
using Pexa.Meta.Models.Shop;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

// Arranges the offers as cells of the scrolling list, and as the grid in which keys and gamepads move the highlight.
public sealed partial class ShopModuleModel
{
    /// <summary>
    /// The minimum width of a daily section, so that its header has room for the timer and for the buttons that get new
    /// offers.
    /// </summary>
    public const float MinDailySectionWidth = 480;

    ConnectedCollectionPresentationModel BuildOfferList(CompositeDisposable disposables)
    {
        Clear();
        SubscribeToChanges(disposables);

        List<IPoolablePresentationModel> cells = [];
        foreach (var section in Mediator.Dispatch(new ShopQuery.GetShopSections()))
            AddSection(cells, section, CreateElements(section, disposables));

        var list = new ConnectedCollectionPresentationModel(cells, keepPosition: true, itemSizeProvider);
        disposables.Add(list.OnPositionChangeFromScrollRect.Subscribe(UpdateTabsByScrollPosition));
        disposables.Add(list.OnPositionChangeFromScrollRect.Subscribe(position => TrackCentredElement(position, list)));
        // Focus is raised for an element, but the list knows only cells. Both offers of a double
        // column lead to the same cell.
        disposables.Add(OnFocus.Subscribe(element => list.FocusItem(_explicitElementToShopCardMap[element])));
        foreach (var element in _explicitElementToShopCardMap.Keys)
            disposables.Add(ObserveHighlight(element));

        // Needs the section widths, so it must follow the loop above. In a view 1000 wide, a first
        // section of 300 gets a padding of 500 - 300 = 200, and one of 600 gets the configured
        // padding.
        LeftPadding = GetPadding(ItemsBySectionsKeys.FirstOrDefault(), ConfigScrollModel.LeftPadding);
        RightPadding = GetPadding(ItemsBySectionsKeys.LastOrDefault(), ConfigScrollModel.RightPadding);
        SizeUpdateSubject.Raise(((int)LeftPadding, (int)RightPadding));
        return list;
    }

    void SubscribeToChanges(CompositeDisposable disposables)
    {
        var shop = Container.State.Shop;
        // The first value is skipped, so that only a later change of the refresh time builds the
        // list anew.
        foreach (var section in shop.OffersList.Select(entry => (ShopType)entry.ShopType).Where(ShopCommand.IsDaily))
            disposables.Add(
                Container
                    .Observe(player => player.Shop.GetOffersSection(section).NextRefreshTime.Value)
                    .Skip(1)
                    .Subscribe(Update)
            );

        // A promo with a finish time of zero gets no timer. For the others the list is built anew
        // at the moment they end.
        foreach (
            var promo in shop.Promos.GetActivePromoOffers(serverTimeProvider).Where(promo => promo.FinishTime.Value > 0)
        )
            disposables.Add(dispatcher.CallDelegateAtAsObservable(promo.FinishTime.Value).Subscribe(_ => Update()));

        disposables.Add(refreshService.Update.Subscribe(_ => Update()));
    }

    void AddSection(
        List<IPoolablePresentationModel> list,
        ShopType section,
        List<IShopElementBasePresentationModel> elements
    )
    {
        // Leaves before the separator is added, so an empty section makes no gap and has no entry
        // in the maps.
        if (elements.Count == 0)
            return;
        if (list.Count > 0)
            list.Add(new SeparatorModel(SEPARATOR_SIZE));

        var key = section.ToString();
        // AddColumn also fills the grid and the card map. ToList runs it once for each column, in
        // order; a lazy sequence would repeat this each time it is read.
        var cells = ColumnsOf(elements).Select(AddColumn).ToList();
        // The filler is a cell too and brings one more space with it, which is subtracted here.
        // With a space of 16 and cells 300 wide, the filler is 164, and 300 + 16 + 164 = 480.
        var missingWidth = MinDailySectionWidth - WidthOf(cells) - ConfigScrollModel.Space;
        if (section.IsDaily() && missingWidth > 0)
            cells.Add(new SeparatorModel(missingWidth));
        ItemsBySections[key] = elements;
        // Taken after the separator and before the cells are added, so it points at the section's
        // first cell.
        FirstElementIndexMap[key] = list.Count;
        FirstElementMap[key] = cells.OfType<IShopElementBasePresentationModel>().FirstOrDefault() ?? elements[0];
        SizeMap[key] = WidthOf(cells);
        _fullOffersListWithoutSlots.AddRange(elements.OfType<IShopOfferBasePresentationModel>());
        list.AddRange(cells);
    }

    /// <summary>
    /// Spaces lie only between cells: two cells of 100 with a space of 16 make 216. The list must
    /// not be empty, or the result would be minus one space.
    /// </summary>
    float WidthOf(List<IPoolablePresentationModel> cells) =>
        cells.Sum(itemSizeProvider.Get) + ConfigScrollModel.Space * (cells.Count - 1);

    /// <summary>
    /// Divides the offers into columns. Two consecutive small offers share a column; any other offer has its own.
    /// </summary>
    static List<List<IShopElementBasePresentationModel>> ColumnsOf(List<IShopElementBasePresentationModel> elements)
    {
        List<List<IShopElementBasePresentationModel>> columns = [];
        foreach (var element in elements)
        {
            // Matches only if the last column holds exactly one element and that is small. Small,
            // small, small, large, small gives columns of 2, 1, 1 and 1.
            var fitsBelow = IsSmallElement(element) && columns is [.., [var above]] && IsSmallElement(above);
            if (fitsBelow)
                columns[^1].Add(element);
            else
                columns.Add([element]);
        }
        return columns;
    }

    IPoolablePresentationModel AddColumn(List<IShopElementBasePresentationModel> column)
    {
        // A small offer without a partner still gets a double slot, with the bottom item null.
        IPoolablePresentationModel cell = IsSmallElement(column[0])
            ? new DoubleOfferSlotModel(topPadding: true, useHolders: true)
            {
                TopItem = column[0],
                BottomItem = column.ElementAtOrDefault(1),
            }
            : column[0];
        foreach (var element in column)
            _explicitElementToShopCardMap[element] = cell;

        // Reversed, since the grid navigator reverses each line again.
        GridNavigator.AddElementsOccupyWholeRows(Enumerable.Reverse(column), fillEmptyElements: column.Count > 1);
        return cell;
    }

    static bool IsSmallElement(IShopElementBasePresentationModel element) =>
        element is IShopOfferBasePresentationModel { Visual.Layout: OfferLayout.SMALL };

    IDisposable ObserveHighlight(IShopElementBasePresentationModel element) =>
        element
            .IsHighlighted.CombineLatest(OfferNavigationState)
            .Subscribe(now => ApplyHighlight(element, now.First, now.Second));

    void ApplyHighlight(IShopElementBasePresentationModel element, bool isHighlighted, bool isNavigating)
    {
        if (isHighlighted && isNavigating)
        {
            // Must be set before the others are switched off. Their own calls then find that they
            // are not the current element and leave the selection alone.
            CurrentSelected = element;
            foreach (var other in GridNavigator.GetAllElements().Where(other => other != element))
                other.SetHighlighted(false);
        }
        else if (isHighlighted)
            element.SetHighlighted(false);
        else if (element == CurrentSelected)
        {
            // Also reached when navigation is turned off, since the branch above removes the
            // highlight. NavigateThroughOffers resumes from this element on the next key.
            BeforeFocusLostSelected = element;
            CurrentSelected = null;
        }
    }
}
