using Pexa.Meta.Models.Shop;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

// Lays the offers out as cells, and as the grid through which keys and pads move.
public sealed partial class ShopModuleModel
{
    /// <summary>The least width of a daily section, whose sign also holds a timer and the buttons that deal anew.</summary>
    public const float DailySignWidth = 480;

    ConnectedCollectionPresentationModel BuildStrip(CompositeDisposable build)
    {
        Clear();
        ArmRebuilds(build);

        List<IPoolablePresentationModel> cells = [];
        foreach (var section in Mediator.Dispatch(new ShopQuery.GetShopSections()))
            AddSection(cells, section, CreateElements(section, build));

        var strip = new ConnectedCollectionPresentationModel(cells, keepPosition: true, itemSizeProvider);
        build.Add(strip.OnPositionChangeFromScrollRect.Subscribe(UpdateTabsByScrollPosition));
        build.Add(strip.OnPositionChangeFromScrollRect.Subscribe(position => TrackCentredElement(position, strip)));
        build.Add(OnFocus.Subscribe(element => strip.FocusItem(_explicitElementToShopCardMap[element])));
        foreach (var element in _explicitElementToShopCardMap.Keys)
            build.Add(FollowHighlight(element));

        LeftPadding = GetPadding(ItemsBySectionsKeys.FirstOrDefault(), ConfigScrollModel.LeftPadding);
        RightPadding = GetPadding(ItemsBySectionsKeys.LastOrDefault(), ConfigScrollModel.RightPadding);
        SizeUpdateSubject.Raise(((int)LeftPadding, (int)RightPadding));
        return strip;
    }

    void ArmRebuilds(CompositeDisposable build)
    {
        var shop = Container.State.Shop;
        foreach (var section in shop.OffersList.Select(shelf => (ShopType)shelf.ShopType).Where(ShopCommand.IsDaily))
            build.Add(
                Container
                    .Observe(player => player.Shop.GetOffersSection(section).NextRefreshTime.Value)
                    .Skip(1)
                    .Subscribe(Update)
            );

        foreach (
            var promo in shop.Promos.GetActivePromoOffers(serverTimeProvider).Where(promo => promo.FinishTime.Value > 0)
        )
            build.Add(dispatcher.CallDelegateAtAsObservable(promo.FinishTime.Value).Subscribe(_ => Update()));

        build.Add(refreshService.Update.Subscribe(_ => Update()));
    }

    void AddSection(
        List<IPoolablePresentationModel> strip,
        ShopType section,
        List<IShopElementBasePresentationModel> elements
    )
    {
        if (elements.Count == 0)
            return;
        if (strip.Count > 0)
            strip.Add(new SeparatorModel(SEPARATOR_SIZE));

        var key = section.ToString();
        var cells = ColumnsOf(elements).Select(AddColumn).ToList();
        var missing = DailySignWidth - WidthOf(cells) - ConfigScrollModel.Space;
        if (section.IsDaily() && missing > 0)
            cells.Add(new SeparatorModel(missing));
        ItemsBySections[key] = elements;
        FirstElementIndexMap[key] = strip.Count;
        FirstElementMap[key] = cells.OfType<IShopElementBasePresentationModel>().FirstOrDefault() ?? elements[0];
        SizeMap[key] = WidthOf(cells);
        _fullOffersListWithoutSlots.AddRange(elements.OfType<IShopOfferBasePresentationModel>());
        strip.AddRange(cells);
    }

    float WidthOf(List<IPoolablePresentationModel> cells) =>
        cells.Sum(itemSizeProvider.Get) + ConfigScrollModel.Space * (cells.Count - 1);

    /// <summary>Small offers that follow each other share a column; all else stands alone.</summary>
    static List<List<IShopElementBasePresentationModel>> ColumnsOf(List<IShopElementBasePresentationModel> elements)
    {
        List<List<IShopElementBasePresentationModel>> columns = [];
        foreach (var element in elements)
        {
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
        IPoolablePresentationModel cell = IsSmallElement(column[0])
            ? new DoubleOfferSlotModel(topPadding: true, useHolders: true)
            {
                TopItem = column[0],
                BottomItem = column.ElementAtOrDefault(1),
            }
            : column[0];
        foreach (var element in column)
            _explicitElementToShopCardMap[element] = cell;

        // The navigator turns each line round again.
        GridNavigator.AddElementsOccupyWholeRows(Enumerable.Reverse(column), fillEmptyElements: column.Count > 1);
        return cell;
    }

    static bool IsSmallElement(IShopElementBasePresentationModel element) =>
        element is IShopOfferBasePresentationModel { Visual.Layout: OfferLayout.SMALL };

    IDisposable FollowHighlight(IShopElementBasePresentationModel element) =>
        element
            .IsHighlighted.CombineLatest(OfferNavigationState)
            .Subscribe(now => ApplyHighlight(element, now.First, now.Second));

    void ApplyHighlight(IShopElementBasePresentationModel element, bool isHighlighted, bool isNavigating)
    {
        if (isHighlighted && isNavigating)
        {
            CurrentSelected = element;
            foreach (var other in GridNavigator.GetAllElements().Where(other => other != element))
                other.SetHighlighted(false);
        }
        else if (isHighlighted)
            element.SetHighlighted(false);
        else if (element == CurrentSelected)
        {
            BeforeFocusLostSelected = element;
            CurrentSelected = null;
        }
    }
}
