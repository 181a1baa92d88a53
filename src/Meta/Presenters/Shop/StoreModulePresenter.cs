/*
 * Connects the shop's tabs, offers and signs to the shop model, and turns clicks, device changes
 * and stick presses into calls on that model. SetDependency has to run before OnModuleStart, which
 * makes the subscriptions. The model chooses the section and the offer, while this class carries
 * out the paddings, collections and scroll positions that the model publishes. The device and
 * stick handlers share _isNavigating, which tells whether the highlight is on.
 */
using Pexa.Meta.Models.Navigators;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Presenters.Shop;

public sealed class StoreModulePresenter : ModulePresenter
{
    IShopModuleModel _model = null!;
    IInputDeviceDetector _inputDeviceDetector = null!;
    IVirtualPromptButtonFactory _virtualPromptButtonFactory = null!;
    IMetaCurrencyCollectionModel _currencyModel = null!;
    /// <summary>
    /// Null when no section was asked for; SelectFirstSection then takes the first one.
    /// </summary>
    ShopArgs? _shopArgs;
    bool _isNavigating;

    public CommonCollectionControl Tabs { get; set; } = null!;
    public ConnectedCollectionControl Offers { get; set; } = null!;
    public ConnectedCollectionControl Signs { get; set; } = null!;
    public Button NavigateLeft { get; set; } = null!;
    public Button NavigateRight { get; set; } = null!;

    public override ModuleName ModuleName => ModuleName.Shop;

    /// <summary>
    /// True while the focus takes key input for itself. The stick then leaves the highlight alone.
    /// </summary>
    bool IsTyping => UserInterface.Of(Stage.Picture).Focus.TakesKey;

    public void SetDependency(
        IShopModuleModel model,
        IInputDeviceDetector inputDeviceDetector,
        IVirtualPromptButtonFactory virtualPromptButtonFactory,
        IMetaCurrencyCollectionModel currencyModel,
        ShopArgs? args = null
    )
    {
        _model = model;
        _inputDeviceDetector = inputDeviceDetector;
        _virtualPromptButtonFactory = virtualPromptButtonFactory;
        _currencyModel = currencyModel;
        _shopArgs = args;
    }

    protected override void OnModuleStart()
    {
        _model.SetRectSize(Offers.ScrollRectSize);
        OnDestroyDisposables.Add(_model.SizeObservable.Subscribe(SetPadding));
        OnDestroyDisposables.Add(_model.ScrollModel.Subscribe(Offers.SetBinding));
        OnDestroyDisposables.Add(_model.TabModel.Subscribe(Tabs.SetBinding));
        OnDestroyDisposables.Add(_model.TimerScrollModel.Subscribe(ShowSigns));

        // Positions that the model sends during this first selection are applied at once, so the
        // shop opens at its section without a glide. The using ends that subscription, and later
        // positions go to GlideTo.
        using (_model.SetScrollObservable.Subscribe(Offers.SetScrollPosition))
            SelectFirstSection();
        OnDestroyDisposables.Add(_model.SetScrollObservable.Subscribe(GlideTo));

        OnDestroyDisposables.Add(
            _currencyModel.OnCurrencyClick.Subscribe(_ =>
                _model.SelectSectionOnClick(nameof(pexaDTO.ShopType.CurrenciesShop))
            )
        );
        OnDestroyDisposables.Add(NavigateRight.Clicked.Subscribe(_ => _model.SelectNextTab()));
        OnDestroyDisposables.Add(NavigateLeft.Clicked.Subscribe(_ => _model.SelectPreviousTab()));
        SetNavigating(_inputDeviceDetector.CurrentDeviceType.Value.IsGamepad());
        // The present device was handled one line above, and Skip(1) drops its replay. Without
        // that, opening the shop with a gamepad would call NavigateToFirstOffer and could leave
        // the section that was just selected.
        OnDestroyDisposables.Add(_inputDeviceDetector.CurrentDeviceType.Skip(1).Subscribe(OnDeviceChange));

        var stick = _virtualPromptButtonFactory.Create(
            UiKeyCommand.LeftStickAxis,
            repeatOnHold: true,
            Object,
            BottomPanelHintInfo.BottomPanelNavigationHint,
            ClickSoundType.Common
        );
        OnDestroyDisposables.Add(stick.OnClickDirection(() => !IsTyping).Subscribe(Move));
    }

    void SelectFirstSection()
    {
        if (_shopArgs == null)
            _model.SelectFirst();
        else
            _model.SelectOnStart(_shopArgs.Section.ToString());
    }

    void SetPadding((int Left, int Right) padding)
    {
        Offers.SetPadding(padding.Left, padding.Right);
        Signs.SetPadding(padding.Left, padding.Right);
    }

    void ShowSigns(IRecycleCollectionPresentationModel<IPoolablePresentationModel> signs)
    {
        Signs.SetBinding(signs);
        Signs.SetState(false);
        // A new collection of signs takes over the present position of the offers, so that both
        // rows start in line.
        Signs.SetScrollPosition(Offers.List.ScrollPosition);
    }

    void GlideTo(float position)
    {
        var scroll = Offers.List.Scroll;
        // Keeps the target between 0 and the hidden width: if Hidden.X is 300, a position of 450
        // glides to 300 and one of -20 to 0. Hidden.X must not be negative, since Math.Clamp
        // throws when its limits are reversed.
        scroll.Glide(new Vector2(Math.Clamp(position, 0, scroll.Hidden.X), 0));
    }

    /// <summary>Whoever takes up a gamepad begins at the shop's first offer.</summary>
    void OnDeviceChange(InputDeviceType device)
    {
        SetNavigating(device.IsGamepad());
        if (_isNavigating)
            _model.NavigateToFirstOffer();
    }

    /// <summary>Switches the highlight on or off. It begins in the section that is visible.</summary>
    void SetNavigating(bool isNavigating)
    {
        _isNavigating = isNavigating;
        _model.SetOfferNavigationState(isNavigating);
    }

    /// <summary>Moves the highlight. On a keyboard it appears with the first press of an arrow key.</summary>
    void Move(GridNavDirection direction)
    {
        // The press that switches the highlight on is used up by that and moves nothing. Only
        // later presses move it, and only where the model allows the direction.
        if (!_isNavigating)
            SetNavigating(true);
        else if (_model.IsCanNavigate(direction))
            _model.NavigateThroughOffers(direction);
    }
}
