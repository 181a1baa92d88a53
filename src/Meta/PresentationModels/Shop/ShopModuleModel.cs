/*
 * Builds the linked collections of the shop screen: the offers, the headers above their sections
 * and the tabs. ScrollModel builds the offer list and shares it. OnEachBuild makes new tabs and
 * new headers for each list that arrives, both from the section names in SizeMap, so their order
 * is the same. The headers then follow the scroll position of the offers, and a click on a tab
 * selects its section. What a build creates goes into the disposables handed to it.
 */
using Kestro.Networking;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Advertising;
using Pexa.Utils.GridNavigator;
using ItemList = Pexa.Meta.PresentationModels.IRecycleCollectionPresentationModel<Pexa.Meta.PresentationModels.IPoolablePresentationModel>;

namespace Pexa.Meta.PresentationModels;

public interface IShopModuleModel : IModuleWithScrollModel
{
    IObservable<ICommonCollectionControlModel<IPoolablePresentationModel>> TabModel { get; }

    /// <summary>The offers. All subscribers share one list.</summary>
    IObservable<ItemList> ScrollModel { get; }

    /// <summary>The headers above the sections, which scroll together with the offers.</summary>
    IObservable<ItemList> TimerScrollModel { get; }
}

/// <summary>
/// The shop: a scrolling list of offers in sections, with headers above the sections and a tab for each.
/// </summary>
public sealed partial class ShopModuleModel(
    TabConfig tabConfig,
    IReadOnlyStateContainer<Player> container,
    IMediator mediator,
    IItemSizeProvider itemSizeProvider,
    ILocalizationProvider localizationProvider,
    ScrollsConfig scrolls,
    IMetaNavigator navigator,
    IDialogDataQueue dialogs,
    IShopOfferModelFactory offerModelFactory,
    IPexaTimeDispatcher dispatcher,
    IServerTimeProvider serverTimeProvider,
    IShopNotificatorUnit shopNotificatorUnit,
    IDailyShopRefreshService refreshService,
    IAdvertisement advertisement
)
    : ModuleWithRefreshableSections<IShopElementBasePresentationModel>(
        mediator,
        container,
        scrolls.GetShopModel(),
        advertisement,
        dialogs,
        navigator
    ),
        IShopModuleModel
{
    /// <summary>
    /// CreateHeader filters this list by section to find the offers whose highlight lights up a
    /// header.
    /// </summary>
    readonly List<IShopOfferBasePresentationModel> _fullOffersListWithoutSlots = [];

    // The cell that shows an element: the element itself, or the column of two that contains it.
    readonly Dictionary<IShopElementBasePresentationModel, IPoolablePresentationModel> _explicitElementToShopCardMap =
    [];
    IPoolablePresentationModel? _currentCenteredElement;

    /// <summary>
    /// Kept in the field so that each reader gets the same stream. Without that, the tabs, the
    /// headers and the view would each cause a build of their own.
    /// </summary>
    public IObservable<ItemList> ScrollModel =>
        field ??= CollectionObservableHelper
            .CreateCollectionObservable<ItemList, long>(
                (disposables, observer, _) => observer.OnNext(BuildOfferList(disposables)),
                UpdateObservable
            )
            .Replay(1)
            .RefCount();

    public IObservable<ICommonCollectionControlModel<IPoolablePresentationModel>> TabModel =>
        OnEachBuild((_, disposables) => BuildTabs(disposables));

    public IObservable<ItemList> TimerScrollModel => OnEachBuild(BuildHeaders);

    /// <summary>
    /// Also restores a lost selection: the first press then only highlights an element, the
    /// remembered one if the grid still contains it, otherwise the first. The result is false if
    /// there is nothing to select.
    /// </summary>
    public override bool IsCanNavigate(GridNavDirection dir)
    {
        if (CurrentSelected is not { } current)
        {
            var isRemembered = BeforeFocusLostSelected != null && GridNavigator.Contain(BeforeFocusLostSelected);
            CurrentSelected = isRemembered ? BeforeFocusLostSelected : GetFirstElement();
            CurrentSelected?.SetHighlighted(true);
            return CurrentSelected != null;
        }
        if (!GridNavigator.Contain(current))
            return true;
        var next = GridNavigator.MoveBy(current, dir);
        // The grid returning the same offer means that there is no way on in this direction.
        // Anything that is not an offer, null included, counts as a possible move.
        return next is not IShopOfferBasePresentationModel || next != current;
    }

    public override void Dispose()
    {
        base.Dispose();
        shopNotificatorUnit.AdsNotificator.ConsumeAllActive();
    }

    /// <summary>
    /// Gives null if no section contains the model, because the default pair has a null key.
    /// </summary>
    protected override string? GetNextSection(IShopElementBasePresentationModel model) =>
        ItemsBySections.FirstOrDefault(section => section.Value.Contains(model)).Key;

    protected override void Clear()
    {
        base.Clear();
        _explicitElementToShopCardMap.Clear();
        _fullOffersListWithoutSlots.Clear();
    }

    // Nothing to do: the section's new refresh time in the player's state already causes a rebuild.
    protected override void RefreshModuleCommand(ICollection<IDisposable> disposable) { }

    /// <summary>
    /// Falls back to the first element of the grid if the current tab has none, and to null if the
    /// grid is empty. The tab is never passed as null, since a dictionary throws on a null key.
    /// </summary>
    IShopElementBasePresentationModel? GetFirstElement() =>
        FirstElementMap.GetValueOrDefault(CurrentTab ?? "") ?? GridNavigator.GetAllElements().FirstOrDefault();

    /// <summary>
    /// Subscribes to ScrollModel, so create runs only after BuildOfferList has returned, and runs
    /// again for each later list.
    /// </summary>
    IObservable<T> OnEachBuild<T>(Func<ItemList, CompositeDisposable, T> create) =>
        CollectionObservableHelper.CreateCollectionObservable<T, ItemList>(
            (disposables, observer, list) => observer.OnNext(create(list, disposables)),
            ScrollModel
        );

    SelectableCollectionModel BuildTabs(CompositeDisposable disposables)
    {
        foreach (var key in SizeMap.Keys)
        {
            // The keys of SizeMap must be names of ShopType values; Enum.Parse throws on others.
            var section = Enum.Parse<pexaDTO.ShopType>(key);
            var badge = section == pexaDTO.ShopType.FreeShop ? shopNotificatorUnit.FreeOfferVisitedNotificator : null;
            var tab = new TabElementControlModel(tabConfig.GetShopAlias(section), notificatorUnit: badge);
            disposables.Add(tab);
            disposables.Add(tab.OnClickSelect.Subscribe(_ => SelectSectionOnClick(key)));
            TabMap[key] = tab;
        }
        // Goes through the keys of SizeMap and not through TabMap, so the tabs stand in the order
        // of the sections.
        var tabs = new SelectableCollectionModel(SizeMap.Keys.Select(key => TabMap[key]));
        disposables.Add(tabs);

        // The list keeps its scroll position when it is rebuilt, so the tab stays selected too.
        if (CurrentTab == null || !TabMap.ContainsKey(CurrentTab))
            CurrentTab = SizeMap.Keys.FirstOrDefault();
        // Needed even if the tab has not changed, because its model is new in this build.
        // CurrentTab is null here only if there are no sections.
        if (CurrentTab != null)
            SelectTab(CurrentTab);
        return tabs;
    }

    /// <summary>
    /// Puts one cell per section and a separator between neighbours, so three sections give five
    /// cells. The widths come from SizeMap, which keeps each header above its own offers.
    /// </summary>
    ConnectedCollectionPresentationModel BuildHeaders(ItemList offers, CompositeDisposable disposables)
    {
        List<IPoolablePresentationModel> cells = [];
        foreach (var (key, width) in SizeMap)
        {
            if (cells.Count > 0)
                cells.Add(new SeparatorModel(SEPARATOR_SIZE));
            var section = Enum.Parse<pexaDTO.ShopType>(key);
            // The free section shows no header, but an empty cell of its width keeps the later
            // headers in place.
            cells.Add(
                section == pexaDTO.ShopType.FreeShop
                    ? new SeparatorModel(width)
                    : CreateHeader(section, width, disposables)
            );
        }
        var headers = new ConnectedCollectionPresentationModel(cells, keepPosition: false, itemSizeProvider);
        // The position goes one way only, from the offers to the headers.
        disposables.Add(offers.OnPositionChangeFromScrollRect.Subscribe(headers.ChangePositionFromModel));
        return headers;
    }

    SectionTimerPresentationModel CreateHeader(pexaDTO.ShopType section, float width, CompositeDisposable disposables)
    {
        var title = LabelModel.Alias(section.ToString());
        var description = Mediator.Dispatch(new ShopQuery.GetShopVisual(section)).LabelModel;
        var playerSection = Container.State.Shop.GetOffersSection(section);
        // The refresh time is in milliseconds since 1970 in UTC: 86,400,000 is the start of 2
        // January 1970. Other sections have no end time.
        DateTime? endTime = section.IsDaily()
            ? DateTime.UnixEpoch.AddMilliseconds(playerSection.NextRefreshTime.Value)
            : null;
        // The available placements are queried only for a section that has a refresh placement.
        // Otherwise price and ad keep their defaults.
        var (price, ad) =
            RefreshPlacementOf(section) is { } placement && IsOffered(placement)
                ? GetRefreshButtons(placement, disposables, title.Resolve(localizationProvider))
                : default;

        var header = new SectionTimerPresentationModel(
            LabelModel.Alias(tabConfig.GetShopAlias(section)),
            LabelModel.FromLabelWithPlaceholderModel(description, localizationProvider) ?? LabelModel.Default,
            endTime,
            price,
            ad,
            width,
            title
        );
        // Carries the latest highlight of each offer in the section. The header is lit while at
        // least one is true: false, true, false lights it, and three times false turns it off.
        var highlights = _fullOffersListWithoutSlots
            .Where(offer => offer.ShopType == section)
            .Select(offer => offer.IsHighlighted)
            .CombineLatest();
        disposables.Add(highlights.Subscribe(each => header.SectionHighlighted(each.Contains(true))));
        disposables.Add(header);
        return header;
    }

    bool IsOffered(pexaDTO.AdPlace placement) =>
        Mediator.Dispatch(new AdvertisementQuery.GetAvailableAdPlacements()).Contains(placement);

    static pexaDTO.AdPlace? RefreshPlacementOf(pexaDTO.ShopType section) =>
        section switch
        {
            pexaDTO.ShopType.DailyShop => pexaDTO.AdPlace.AdShopRefreshDaily,
            pexaDTO.ShopType.SkinUpgradesShop => pexaDTO.AdPlace.AdShopRefreshSkinUpgrades,
            _ => null,
        };

    /// <summary>
    /// Finds the cell in the middle of the visible area. With position 500, left padding 100 and a
    /// visible size of 800, it looks at 500 - 100 + 400 = 800 in the list's own coordinates.
    /// </summary>
    void TrackCentredElement(float position, ItemList list)
    {
        var centered = CellAt(position - LeftPadding + RectSize / 2, list);
        // An offer that stays in the middle is told so at every second step of the scrolling. That does no harm: its
        // badge goes the first time.
        _currentCenteredElement = centered == _currentCenteredElement ? null : centered;
        (_currentCenteredElement as IShopOfferSubscription)?.OnScrolledToMiddle();
    }

    /// <summary>
    /// Walks along the cells, adding up sizes and spaces. With sizes 300 and 200 and a space of 20,
    /// the cells cover 0 to 300 and 320 to 520, both ends included. Position 310 lies in the gap
    /// and gives null, as do 521 and negative positions.
    /// </summary>
    IPoolablePresentationModel? CellAt(float position, ItemList list)
    {
        var start = 0f;
        for (var i = 0; i < list.Items.Count && start <= position; i++)
        {
            var end = start + list.GetSize(i);
            if (position <= end)
                return list.Items[i];
            start = end + ConfigScrollModel.Space;
        }
        return null;
    }
}
