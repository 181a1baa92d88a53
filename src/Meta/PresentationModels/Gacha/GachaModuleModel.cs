/*
 * Drives the gacha screen: the list of banners, the selected banner and the streams that the view
 * draws. Initialize chooses the first banner, so it has to run before the streams are used. The
 * selected id feeds OnStateChanged, which follows that banner's expiry and the player's gacha
 * data; the streams about the banner derive from it, directly or through Visual. Taps and gamepad
 * moves both go through an item's Click, whose OnSelect leads to ChangeBanner. The list itself is
 * built on first subscription and then kept.
 */
using Kestro.Networking;
using Pexa.Meta.Models.Gacha;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Advertising;
using Pexa.Meta.State.Helpers;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

public enum GachaWindowState
{
    Active,
    Inactive,
}

/// <summary>The gacha screen. Its streams describe the selected banner, and emit again after
/// each roll and when the banner ends.</summary>
public interface IGachaModuleModel
{
    bool HasGachaBanners { get; }
    IObservable<SelectableCollectionModel?> BannersCollectionModel { get; }
    IObservable<IGachaDetailsTitlePresentationModel> DetailsTitle { get; }
    IObservable<ILabelModel?> Description { get; }

    /// <summary>Emits after <see cref="ArtImagePath"/> was set.</summary>
    IObservable<Unit> OnUpdateVisual { get; }
    IObservable<IEnumerable<IGachaRewardLabelPresentationModel>> AdjustableRewardLabelsHolderModel { get; }
    IObservable<IReadOnlyList<GachaButtonPresentationModel>> RollButtons { get; }
    IObservable<GachaWindowState> WindowState { get; }
    IObservable<GachaGuaranteedDropPresentationModel?> GachaGuaranteedDropModel { get; }
    IObservable<string> CustomBackground { get; }
    IObservable<Color> CustomSideMenu { get; }
    void OnDetailsButtonClick();
    string ArtImagePath { get; }
    void Navigate(GridNavDirection direction);
}

/// <summary>Lists the banners that are active when the player opens the screen. A banner that ends in the
/// meantime stays in the list, greyed out.</summary>
public sealed partial class GachaModuleModel(
    GachaBannersArgs args,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    IPexaTimeDispatcher timeDispatcher,
    IMetaNavigator navigator,
    IServerTimeProvider serverTime,
    IToastPublisher toasts,
    IDialogDataQueue dialogs,
    IGachaDetailsDialogDataFactory detailsFactory,
    IAdvertisement advertisement,
    IGachaNotificatorUnit badges,
    TurnedMachine machine
) : IGachaModuleModel, IInitializable, IDisposable
{
    public const string ExpiredBannerToastAlias = "expired_gacha_toast";

    public enum ViewState
    {
        Active,
        Expired,
    }

    /// <summary>
    /// Two equal values in a row are still passed on by OnStateChanged, which is how a roll
    /// refreshes the limits and the progress.
    /// </summary>
    sealed record ShownBanner(ViewState State, int BannerId);

    readonly ReactiveProperty<int> _currentBannerId = new();
    readonly List<GachaItemPresentationModel> _items = [];
    /// <summary>
    /// Owns the items and their subscriptions, along with the one that removes badges.
    /// </summary>
    readonly CompositeDisposable _bannerItemDisposable = [];
    SelectableCollectionModel? _bannersCollectionModel;

    /// <summary>Index of the banner that keys or a pad have moved to. This can be an
    /// ended banner, which can't be selected.</summary>
    int _cursorIndex;

    /// <summary>
    /// Runs the query at each read, so it can differ from the list, which is built only once.
    /// </summary>
    public bool HasGachaBanners => GetAllBanners().Count > 0;
    public GachaModel CurrentBannerModel => GetBannerModel(_currentBannerId.Value);
    public string ArtImagePath { get; private set; } = "";

    /// <summary>
    /// Defer delays the work until someone subscribes, and later subscribers get the same list. A
    /// null result isn't kept, so the next subscription tries again.
    /// </summary>
    public IObservable<SelectableCollectionModel?> BannersCollectionModel =>
        Observable.Defer(() => Observable.Return(_bannersCollectionModel ??= CreateBannerList()));

    public IObservable<IGachaDetailsTitlePresentationModel> DetailsTitle =>
        OnStateChanged.Select(shown => new GachaDetailsTitlePresentationModel(
            shown.BannerId,
            GetBannerModel(shown.BannerId),
            VisualOf(shown),
            FindBanner(shown.BannerId)
        ));

    public IObservable<ILabelModel?> Description => Visual.Select(visual => visual.Description.ToLabel());

    /// <summary>
    /// ArtImagePath is set as a side effect of this stream, so it changes only while something is
    /// subscribed. Do stores the path before the unit is passed on.
    /// </summary>
    public IObservable<Unit> OnUpdateVisual =>
        Visual.Do(visual => ArtImagePath = visual.ArtPath ?? "").Select(_ => Unit.Default);

    /// <summary>
    /// The inner sequence is lazy, so enumerating it twice creates two sets of label models.
    /// </summary>
    public IObservable<IEnumerable<IGachaRewardLabelPresentationModel>> AdjustableRewardLabelsHolderModel =>
        Visual.Select(visual =>
            (visual.BannerRewardLabels ?? []).Select(label => new GachaRewardLabelPresentationModel(label))
        );

    public IObservable<GachaWindowState> WindowState =>
        OnStateChanged.Select(shown =>
            shown.State == ViewState.Expired ? GachaWindowState.Inactive : GachaWindowState.Active
        );

    public IObservable<GachaGuaranteedDropPresentationModel?> GachaGuaranteedDropModel =>
        OnStateChanged.Select(GuaranteeOf);

    public IObservable<string> CustomBackground => Visual.Select(visual => visual.BgImage ?? "");
    public IObservable<Color> CustomSideMenu => Visual.Select(visual => visual.LeftMenuColor);

    /// <summary>
    /// Switch drops the previous banner's observation when the id changes. Replay(1) with RefCount
    /// shares one observation among the subscribers and hands a late one the latest value. The
    /// cached field matters: without it each read would build a separate chain with its own timer.
    /// </summary>
    IObservable<ShownBanner> OnStateChanged =>
        field ??= _currentBannerId.Select(ObserveBanner).Switch().Replay(1).RefCount();

    /// <summary>Visual settings of the selected banner. They aren't emitted again after a roll, so that the picture
    /// doesn't repeat its entrance animation.</summary>
    IObservable<GachaBannerVisualSettings> Visual =>
        field ??= OnStateChanged.DistinctUntilChanged(shown => shown.BannerId).Select(VisualOf).Replay(1).RefCount();

    public void Initialize()
    {
        var ids = GetAllBanners().Select(banner => banner.Id).ToList();
        if (ids.Count == 0)
            return;
        // The requested banner is used only if it is active. With active ids 7 and 3, a request
        // for 5 opens 7, the first in the sorted list.
        ChangeBanner(args.BannerId is { } wanted && ids.Contains(wanted) ? wanted : ids[0]);

        // Each roll sets the badges again. The player is looking at this banner, so its badge is removed at once.
        _bannerItemDisposable.Add(
            state
                .Observe(player => player.GachaData)
                .Subscribe(_ => badges.NewGachaNotificator.Consume(_currentBannerId.Value))
        );
    }

    public void OnDetailsButtonClick() => dialogs.Enqueue(detailsFactory.Create(new(_currentBannerId.Value)));

    public void Navigate(GridNavDirection direction)
    {
        // There is nothing to move through until the list has been built by a subscriber of
        // BannersCollectionModel.
        if (_items.Count == 0 || direction is not (GridNavDirection.Up or GridNavDirection.Down))
            return;
        var step = direction == GridNavDirection.Up ? -1 : 1;
        // Adding the count keeps the remainder from going negative, so the cursor wraps. With
        // three banners, up from 0 gives (0 - 1 + 3) % 3 = 2, and down from 2 gives 0.
        _cursorIndex = (_cursorIndex + step + _items.Count) % _items.Count;
        // On an ended banner this only shows the toast, yet the cursor stays there, so the next
        // press moves past it.
        _items[_cursorIndex].Click();
    }

    public void Dispose()
    {
        _bannersCollectionModel?.Dispose();
        _bannerItemDisposable.Dispose();
        _currentBannerId.Dispose();
        _adDisposable.Dispose();
    }

    /// <summary>
    /// The common path for the first choice and for later selections, so that a banner's badge goes
    /// away as soon as the banner is shown.
    /// </summary>
    void ChangeBanner(int id)
    {
        _currentBannerId.Value = id;
        badges.NewGachaNotificator.Consume(id);
    }

    SelectableCollectionModel? CreateBannerList()
    {
        foreach (var banner in GetAllBanners())
            AddItem(banner.Id);
        if (_items.Count == 0)
            return null;
        // FindIndex returns -1 when the selected banner isn't in the list, and Max turns that into
        // the first item.
        _cursorIndex = Math.Max(0, _items.FindIndex(item => item.BannerId == _currentBannerId.Value));
        return new(_items, _items[_cursorIndex]);
    }

    void AddItem(int id)
    {
        var visual = mediator.Dispatch(new GachaQuery.GetGachaSliderVisualSettings(id));
        var item = new GachaItemPresentationModel(id, visual, toasts, badges);
        _items.Add(item);
        // Greys the item out on expiry. The item stays in the list, so the cursor's indexes remain
        // valid.
        _bannerItemDisposable.Add(IsBannerExpired(id).Subscribe(isExpired => item.SetActive(!isExpired)));
        _bannerItemDisposable.Add(
            item.OnSelect.Subscribe(_ =>
            {
                // A tap moves the cursor too, so that a gamepad continues from the tapped banner.
                _cursorIndex = _items.IndexOf(item);
                ChangeBanner(id);
            })
        );
        _bannerItemDisposable.Add(item);
    }

    /// <summary>
    /// Emits for each change of the gacha data, even if the expiry stays the same. The expiry
    /// stream completes after true, but CombineLatest keeps its last value, so an ended banner goes
    /// on emitting as expired.
    /// </summary>
    IObservable<ShownBanner> ObserveBanner(int id) =>
        IsBannerExpired(id)
            .CombineLatest(
                state.Observe(player => player.GachaData),
                (isExpired, _) => new ShownBanner(isExpired ? ViewState.Expired : ViewState.Active, id)
            );

    /// <summary>Emits the present state, and once more when the banner's time or rolls run
    /// out, or when the server removes it.</summary>
    IObservable<bool> IsBannerExpired(int id)
    {
        var model = GetBannerModel(id);
        // Without an end time only a change in the player's data can end the banner. The time is
        // read once per call.
        var timeIsUp = FindBanner(id)?.ExpireTime.Value is > 0 and var end
            ? timeDispatcher.CallDelegateAtAsObservable(end).Select(_ => true)
            : Observable.Never<bool>();
        // The timer covers the case where time runs out with no change in the data.
        // DistinctUntilChanged hides repeats, and TakeUntil lets the first true through before it
        // completes, so a subscriber never sees an ended banner become active again.
        return state
            .Observe(player => player.GachaData)
            .Select(banners => banners.IsGachaExpired(id, serverTime, model))
            .Merge(timeIsUp)
            .DistinctUntilChanged()
            .TakeUntil(isExpired => isExpired);
    }

    /// <summary>
    /// A banner without progress towards a guarantee emits null, not an empty slider.
    /// </summary>
    GachaGuaranteedDropPresentationModel? GuaranteeOf(ShownBanner shown) =>
        mediator.Dispatch(new GachaQuery.GetGachaGuaranteedDropProgress(shown.BannerId)) is { } progress
            ? new(progress.CurrentRollsCount, progress.RollsToGuaranteedReward)
            : null;

    IReadOnlyList<GachaBanner> GetAllBanners() =>
        mediator.Dispatch(new GachaQuery.GetAllActiveGachaQuery(GachaSortingMode.WeightForModule));

    GachaModel GetBannerModel(int id) => mediator.Dispatch(new GachaQuery.GetGachaSettings(id));

    GachaBannerVisualSettings VisualOf(ShownBanner shown) =>
        mediator.Dispatch(new GachaQuery.GetGachaBannerVisualSettings(shown.BannerId));

    GachaBanner? FindBanner(int id) => state.State.GachaData.GetGachaById(id);
}
