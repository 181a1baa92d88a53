/*
 * Creates the roll buttons of the shown banner and carries a press through to the roll command.
 * The buttons are rebuilt each time OnStateChanged emits, and RefusalOf decides whether a press
 * rolls or only shows a toast. A paid roll goes through a confirmation dialog. An ad roll goes
 * through a video while the daily limit allows one, and is then confirmed with the server. Both
 * ways end in Roll.
 */
using Pexa.Meta.Models.Gacha;
using Pexa.Meta.State.Helpers;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.PresentationModels;

// A roll only sends a request to the server. The reward comes back as an order, which opens the rewards window.
public sealed partial class GachaModuleModel
{
    public const string RollLimitedToastAlias = "gacha_roll_limited_toast";
    public const string LIMIT_PER_DAY_ALIAS = "limit_per_day";
    public const string GachaRollConfirmDialogHeader = "gacha_confirm_dialog_header";
    public const string GachaRollConfirmDialogDescription = "gacha_confirm_dialog_description";
    public const string GachaRollConfirmDialogConfirmButton = "confirm";

    /// <summary>Keys of the roll buttons, by index. A gamepad needs them, because its
    /// stick moves through the list of banners.</summary>
    static readonly UiKeyCommand[] RollKeys =
    [
        UiKeyCommand.Continue,
        UiKeyCommand.OptionalButton1,
        UiKeyCommand.OptionalButton4,
    ];

    /// <summary>Subscription to the running video, which continues when the buttons are replaced.</summary>
    readonly SerialDisposable _adDisposable = new();

    public IObservable<IReadOnlyList<GachaButtonPresentationModel>> RollButtons =>
        CollectionObservableHelper.CreateCollectionObservable<IReadOnlyList<GachaButtonPresentationModel>, ShownBanner>(
            (clicks, observer, shown) => observer.OnNext(CreateButtons(shown, clicks)),
            OnStateChanged
        );

    List<GachaButtonPresentationModel> CreateButtons(ShownBanner shown, CompositeDisposable clicks)
    {
        var banner = GetBannerModel(shown.BannerId);
        var buttons = new List<GachaButtonPresentationModel>();
        foreach (var roll in banner.RollButtonSettings)
        {
            // Worked out before the button is created, because a refused roll is shown without its
            // discount.
            var refusal = RefusalOf(roll, banner, shown);
            var button = roll.WithAd ? CreateAdButton(roll) : CreatePaidButton(roll, showDiscount: refusal == null);
            // An ad roll with both daily limits used up gets no button at all, instead of a
            // disabled one.
            if (button == null)
                continue;
            buttons.Add(button);
            button.SetActiveState(refusal == null);
            // Just one of the two click streams is subscribed, so a refused button can explain
            // itself but can't start a roll. The subscriptions go into the set that belongs to
            // this list of buttons.
            clicks.Add(
                refusal == null
                    ? button.OnClick.Subscribe(_ => OnClickButton(roll, shown.BannerId))
                    : button.ButtonModel.OnDisabledClickAsObservable.Subscribe(_ => ShowToast(refusal))
            );
        }
        return buttons;
    }

    /// <summary>Returns the alias of the text that says why the roll can't be made. Null if it can.</summary>
    string? RefusalOf(GachaRollSettings roll, GachaModel banner, ShownBanner shown)
    {
        // Expiry is checked first, so a banner that has ended and also reached its limit reports
        // that it has ended.
        if (shown.State == ViewState.Expired)
            return ExpiredBannerToastAlias;
        return state.IsRollButtonLimited(roll, banner, shown.BannerId) ? RollLimitedToastAlias : null;
    }

    GachaButtonPresentationModel CreatePaidButton(GachaRollSettings roll, bool showDiscount)
    {
        // The comparison is false for null as well as for 0, so neither produces a discount tag.
        var discount = showDiscount && roll.Discount >= 1 ? roll.Discount : null;
        return new(GetSpinButtonModel(roll, roll.Price, discount), roll.RollsCount, ads: false, limitLabel: null);
    }

    /// <summary>Creates the button of a roll that is paid with a video. When the daily videos are used up, it has a
    /// price instead. Null when these rolls are used up as well.</summary>
    GachaButtonPresentationModel? CreateAdButton(GachaRollSettings roll)
    {
        // Holds both daily limits and the price that applies once the videos are used up.
        var placement = mediator.Dispatch(new AdvertisementQuery.GetAdPlacementInfo(AdPlace.AdGacha));
        var counters = state.State.PlayerAds;
        if (HasVideoLeft())
        {
            var watched = counters.GetAdDailyCounterByPlace(AdPlace.AdGacha.DtoToMetaState());
            return new(
                new ButtonModel(KeyOf(roll)),
                roll.RollsCount,
                ads: true,
                LimitLabel(watched, placement.DailyLimit)
            );
        }
        if (!mediator.Dispatch(new AdvertisementQuery.IsCurrencyAdLimitAvailable(AdPlace.AdGacha)))
            return null;
        var bought = counters.GetCurrencyDailyCounterByPlace(AdPlace.AdGacha.DtoToMetaState());
        // The price comes from the ad placement and not from the roll, so the roll's discount
        // isn't applied to it.
        var button = GetSpinButtonModel(roll, placement.Currencies, discountPercent: null);
        return new(button, roll.RollsCount, ads: false, LimitLabel(bought, placement.CurrencyLimit));
    }

    ButtonWithPriceModel GetSpinButtonModel(
        GachaRollSettings roll,
        IReadOnlyList<pexaDTO.Currency>? price,
        int? discountPercent
    ) =>
        new(
            price ?? [],
            KeyOf(roll),
            mediator,
            state,
            navigator,
            visualState: PriceVisualState.CurrencyInGame,
            discountPercent: discountPercent
        );

    /// <summary>
    /// The video limit is read again at the moment of the press, and not remembered from when the
    /// button was created. With no video left, the roll goes straight to ConfirmAd. A video that
    /// wasn't watched is filtered out and nothing follows. Assigning to the serial disposable drops
    /// the previous video's subscription, so at most one is live.
    /// </summary>
    void OnClickButton(GachaRollSettings roll, int bannerId)
    {
        if (!roll.WithAd)
            ShowConfirmDialog(roll, bannerId);
        else if (!HasVideoLeft())
            ConfirmAd(roll, bannerId);
        else
            _adDisposable.Disposable = advertisement
                .TryShowVideo(AdPlace.AdGacha)
                .Where(wasWatched => wasWatched)
                .Subscribe(_ => ConfirmAd(roll, bannerId), Report);
    }

    void ShowConfirmDialog(GachaRollSettings roll, int bannerId)
    {
        var confirm = new ButtonPresentationModel(
            ButtonType.Primary,
            LabelModel.Alias(GachaRollConfirmDialogConfirmButton),
            UiKeyCommand.Confirm
        );
        var question = new MessagePopupData(
            LabelModel.Alias(GachaRollConfirmDialogHeader),
            LabelModel.Alias(GachaRollConfirmDialogDescription),
            new PoolableButtonsPresentationModel(confirm, ButtonPresentationModel.CancelButton),
            closeOnBackgroundClick: true
        );
        // Take(1) makes a repeated press roll only once. The subscription is tied to the popup,
        // and is made before the popup is queued so that no press can be missed.
        confirm.OnClick.Take(1).Subscribe(_ => Roll(roll, bannerId, roll.Price)).AddTo(question);
        dialogs.Enqueue(question);
    }

    /// <summary>Reports the watched ad, then rolls. The server records the free roll, so it
    /// isn't lost if the game ends in between.</summary>
    void ConfirmAd(GachaRollSettings roll, int bannerId)
    {
        // The banner and the button's index together identify the roll that the ad pays for.
        var button = new pexaDTO.GachaButton { BannerId = bannerId, ButtonIndex = roll.ButtonIndex };
        var loot = mediator.Dispatch(new AdvertisementQuery.GenerateAdvertisingLoot(AdPlace.AdGacha));
        // Roll runs only after the confirmation has succeeded. If it fails, the error is logged
        // and nothing is rolled. The roll carries no price, because the confirmation has already
        // accounted for it.
        mediator
            .Dispatch(new AdvertisementCommand.ConfirmAdvertisement(AdPlace.AdGacha, button, loot))
            .Subscribe(_ => Roll(roll, bannerId, price: null), Report);
    }

    void Roll(GachaRollSettings roll, int bannerId, IReadOnlyList<pexaDTO.Currency>? price)
    {
        // Set before the request goes out, so that the picture is in place whenever the reward
        // order arrives. It is the picture that OnUpdateVisual stored last.
        machine.ArtPath = ArtImagePath;
        mediator.Dispatch(new GachaCommand.RollGachaCommand(bannerId, roll, price)).Subscribe(_ => { }, Report);
    }

    bool HasVideoLeft() => mediator.Dispatch(new AdvertisementQuery.IsDailyAdLimitAvailable(AdPlace.AdGacha));

    void ShowToast(string alias) => toasts.Publish(new ToastModel(LabelModel.Alias(alias)));

    static void Report(Exception error) => Log.Warning($"[Gacha] no roll: {error.Message}");

    /// <summary>
    /// Indexes 0 to 2 have a key. Any other index, such as 3, gets the enum's default value instead
    /// of an exception.
    /// </summary>
    static UiKeyCommand KeyOf(GachaRollSettings roll) => RollKeys.ElementAtOrDefault(roll.ButtonIndex);

    /// <summary>
    /// With 2 used out of 5, the text receives "2 / 5".
    /// </summary>
    static LabelModel LimitLabel(int used, int? limit) => LabelModel.Alias(LIMIT_PER_DAY_ALIAS, $"{used} / {limit}");
}
