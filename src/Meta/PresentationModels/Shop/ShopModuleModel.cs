using Kestro.Networking;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Advertising;
using Pexa.Utils.GridNavigator;
using Strip = Pexa.Meta.PresentationModels.IRecycleCollectionPresentationModel<Pexa.Meta.PresentationModels.IPoolablePresentationModel>;

namespace Pexa.Meta.PresentationModels;

public interface IShopModuleModel : IModuleWithScrollModel
{
    IObservable<ICommonCollectionControlModel<IPoolablePresentationModel>> TabModel { get; }

    /// <summary>The offers. All who listen see the same build.</summary>
    IObservable<Strip> ScrollModel { get; }

    /// <summary>The signs over the sections, which scroll with the offers.</summary>
    IObservable<Strip> TimerScrollModel { get; }
}

/// <summary>The shop: a strip of offers in sections, the signs over them and the tabs that lead to them.</summary>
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
    readonly List<IShopOfferBasePresentationModel> _fullOffersListWithoutSlots = [];

    // An element is shown by itself, or by the double slot that holds it.
    readonly Dictionary<IShopElementBasePresentationModel, IPoolablePresentationModel> _explicitElementToShopCardMap =
    [];
    IPoolablePresentationModel? _currentCenteredElement;

    public IObservable<Strip> ScrollModel =>
        field ??= CollectionObservableHelper
            .CreateCollectionObservable<Strip, long>(
                (build, strips, _) => strips.OnNext(BuildStrip(build)),
                UpdateObservable
            )
            .Replay(1)
            .RefCount();

    public IObservable<ICommonCollectionControlModel<IPoolablePresentationModel>> TabModel =>
        ForEachStrip((_, build) => BuildTabs(build));

    public IObservable<Strip> TimerScrollModel => ForEachStrip(BuildSigns);

    public override bool IsCanNavigate(GridNavDirection dir)
    {
        if (CurrentSelected is not { } current)
        {
            var isRemembered = BeforeFocusLostSelected != null && GridNavigator.Contain(BeforeFocusLostSelected);
            CurrentSelected = isRemembered ? BeforeFocusLostSelected : FirstInSight();
            CurrentSelected?.SetHighlighted(true);
            return CurrentSelected != null;
        }
        if (!GridNavigator.Contain(current))
            return true;
        var next = GridNavigator.MoveBy(current, dir);
        return next is not IShopOfferBasePresentationModel || next != current;
    }

    public override void Dispose()
    {
        base.Dispose();
        shopNotificatorUnit.AdsNotificator.ConsumeAllActive();
    }

    protected override string? GetNextSection(IShopElementBasePresentationModel model) =>
        ItemsBySections.FirstOrDefault(section => section.Value.Contains(model)).Key;

    protected override void Clear()
    {
        base.Clear();
        _explicitElementToShopCardMap.Clear();
        _fullOffersListWithoutSlots.Clear();
    }

    // The section's new time in the player state rebuilds the shop.
    protected override void RefreshModuleCommand(ICollection<IDisposable> disposable) { }

    IShopElementBasePresentationModel? FirstInSight() =>
        FirstElementMap.GetValueOrDefault(CurrentTab ?? "") ?? GridNavigator.GetAllElements().FirstOrDefault();

    IObservable<T> ForEachStrip<T>(Func<Strip, CompositeDisposable, T> make) =>
        CollectionObservableHelper.CreateCollectionObservable<T, Strip>(
            (build, made, strip) => made.OnNext(make(strip, build)),
            ScrollModel
        );

    SelectableCollectionModel BuildTabs(CompositeDisposable build)
    {
        foreach (var key in SizeMap.Keys)
        {
            var section = Enum.Parse<pexaDTO.ShopType>(key);
            var badge = section == pexaDTO.ShopType.FreeShop ? shopNotificatorUnit.FreeOfferVisitedNotificator : null;
            var tab = new TabElementControlModel(tabConfig.GetShopAlias(section), notificatorUnit: badge);
            build.Add(tab);
            build.Add(tab.OnClickSelect.Subscribe(_ => SelectSectionOnClick(key)));
            TabMap[key] = tab;
        }
        var tabs = new SelectableCollectionModel(SizeMap.Keys.Select(key => TabMap[key]));
        build.Add(tabs);

        // The strip keeps its place over a rebuild, and so does the tab.
        if (CurrentTab == null || !TabMap.ContainsKey(CurrentTab))
            CurrentTab = SizeMap.Keys.FirstOrDefault();
        if (CurrentTab != null)
            SelectTab(CurrentTab);
        return tabs;
    }

    ConnectedCollectionPresentationModel BuildSigns(Strip offers, CompositeDisposable build)
    {
        List<IPoolablePresentationModel> cells = [];
        foreach (var (key, width) in SizeMap)
        {
            if (cells.Count > 0)
                cells.Add(new SeparatorModel(SEPARATOR_SIZE));
            var section = Enum.Parse<pexaDTO.ShopType>(key);
            cells.Add(
                section == pexaDTO.ShopType.FreeShop ? new SeparatorModel(width) : CreateSign(section, width, build)
            );
        }
        var signs = new ConnectedCollectionPresentationModel(cells, keepPosition: false, itemSizeProvider);
        build.Add(offers.OnPositionChangeFromScrollRect.Subscribe(signs.ChangePositionFromModel));
        return signs;
    }

    SectionTimerPresentationModel CreateSign(pexaDTO.ShopType section, float width, CompositeDisposable build)
    {
        var title = LabelModel.Alias(section.ToString());
        var about = Mediator.Dispatch(new ShopQuery.GetShopVisual(section)).LabelModel;
        var shelf = Container.State.Shop.GetOffersSection(section);
        DateTime? endTime = section.IsDaily() ? DateTime.UnixEpoch.AddMilliseconds(shelf.NextRefreshTime.Value) : null;
        var (price, ad) =
            RefreshPlaceOf(section) is { } place && IsOffered(place)
                ? GetRefreshButtons(place, build, title.Resolve(localizationProvider))
                : default;

        var sign = new SectionTimerPresentationModel(
            LabelModel.Alias(tabConfig.GetShopAlias(section)),
            LabelModel.FromLabelWithPlaceholderModel(about, localizationProvider) ?? LabelModel.Default,
            endTime,
            price,
            ad,
            width,
            title
        );
        var highlights = _fullOffersListWithoutSlots
            .Where(offer => offer.ShopType == section)
            .Select(offer => offer.IsHighlighted)
            .CombineLatest();
        build.Add(highlights.Subscribe(each => sign.SectionHighlighted(each.Contains(true))));
        build.Add(sign);
        return sign;
    }

    bool IsOffered(pexaDTO.AdPlace place) =>
        Mediator.Dispatch(new AdvertisementQuery.GetAvailableAdPlacements()).Contains(place);

    static pexaDTO.AdPlace? RefreshPlaceOf(pexaDTO.ShopType section) =>
        section switch
        {
            pexaDTO.ShopType.DailyShop => pexaDTO.AdPlace.AdShopRefreshDaily,
            pexaDTO.ShopType.SkinUpgradesShop => pexaDTO.AdPlace.AdShopRefreshSkinUpgrades,
            _ => null,
        };

    void TrackCentredElement(float position, Strip strip)
    {
        var centred = CellAt(position - LeftPadding + RectSize / 2, strip);
        _currentCenteredElement = centred == _currentCenteredElement ? null : centred;
        (_currentCenteredElement as IShopOfferSubscription)?.OnScrolledToMiddle();
    }

    IPoolablePresentationModel? CellAt(float place, Strip strip)
    {
        var start = 0f;
        for (var i = 0; i < strip.Items.Count && start <= place; i++)
        {
            var end = start + strip.GetSize(i);
            if (place <= end)
                return strip.Items[i];
            start = end + ConfigScrollModel.Space;
        }
        return null;
    }
}
