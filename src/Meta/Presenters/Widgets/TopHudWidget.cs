/*
 * Keeps the frame of the menus in step with the navigator, the player's state and the currencies.
 * OnStart sets up the bindings once, so SetDependency must come first; from then on SetModule runs
 * for each new module and decides on visibility, title, bar and rail. The subscriptions are held
 * until the view is destroyed, so they outlast the times when the frame is hidden.
 */
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.State;

namespace Pexa.Meta.Presenters.Widgets;

public enum TopHudState
{
    PlayerName,
    ModuleName,
}

/// <summary>
/// The frame of the menus: the name of the player or of the module, the wallet, the side menu and the back button.
/// </summary>
public sealed class TopHudWidget : UIElementBase
{
    /// <summary>
    /// The States attributes and the SwitchState calls share these constants, so a state is renamed
    /// in one place for both.
    /// </summary>
    const string FullMenu = "Full",
        CropMenu = "CroppedForMenu",
        LoaderEnable = "Enable",
        LoaderDisable = "Disable";

    IMetaNavigator _metaNavigator = null!;
    IBackNavigator _backNavigator = null!;
    IMetaCurrencyCollectionModel _metaCurrencyModel = null!;
    IModuleButtonCollectionModel _moduleButtons = null!;
    PlayerState _state = null!;
    IProfileElementsFactory _profileElementsFactory = null!;
    INotificationBinderStrategy _badgeBinder = null!;
    IProfileCustomizationNotificatorAggregator _profileBadges = null!;

    /// <summary>Modules that take up the whole width, without the side menu.</summary>
    public ModuleName[] FullModules { get; set; } = [ModuleName.Roadmap];

    public PexaTextWrapper Nickname { get; set; } = null!;
    public LabelControl ModuleTitle { get; set; } = null!;
    public CurrencyPanelControl Wallet { get; set; } = null!;
    public SideMenuControl SideMenu { get; set; } = null!;
    public Button Back { get; set; } = null!;
    public ButtonControl Profile { get; set; } = null!;
    public ObservableAvatarControl Portrait { get; set; } = null!;
    public BadgeNotificationControl ProfileBadge { get; set; } = null!;

    [States(typeof(TopHudState))]
    public StateSwitcher Bar { get; set; } = null!;

    [States(FullMenu, CropMenu)]
    public StateSwitcher Rail { get; set; } = null!;

    [States(LoaderEnable, LoaderDisable)]
    public StateSwitcher Loader { get; set; } = null!;

    public void SetDependency(
        IMetaNavigator navigator,
        IBackNavigator backNavigator,
        IMetaCurrencyCollectionModel currencyModel,
        IModuleButtonCollectionModel moduleButtons,
        PlayerState state,
        IProfileElementsFactory profileElementsFactory,
        INotificationBinderStrategy badgeBinder,
        IProfileCustomizationNotificatorAggregator profileBadges
    )
    {
        _metaNavigator = navigator;
        _backNavigator = backNavigator;
        _metaCurrencyModel = currencyModel;
        _moduleButtons = moduleButtons;
        _state = state;
        _profileElementsFactory = profileElementsFactory;
        _badgeBinder = badgeBinder;
        _profileBadges = profileBadges;
    }

    public void Show() => Object.Active = true;

    public void Hide() => Object.Active = false;

    protected override void OnStart()
    {
        BindNavigation();
        BindPlayer();
        OnDestroyDisposables.Add(
            _metaCurrencyModel
                .Data.Where(currencies => currencies != null)
                .Select(currencies => _metaCurrencyModel.CurrencyPanelModel(currencies, true))
                .Switch()
                .Subscribe(Wallet.SetBindingAndSetActive)
        );
    }

    void BindNavigation()
    {
        SideMenu.SetBinding(new SideMenuPresentationModel(_moduleButtons.Data.Values, _metaNavigator));
        // This must not go into OnDisableDisposables: Hide deactivates the object, OnDisabled
        // would clear the subscription, and no later module could call Show.
        OnDestroyDisposables.Add(_metaNavigator.CurrentModule.OfType<IModule>().Subscribe(SetModule));
        OnDestroyDisposables.Add(
            _metaNavigator.QuickSwitchModule.Subscribe(next =>
                Loader.SwitchState(next == null ? LoaderDisable : LoaderEnable)
            )
        );
        OnDestroyDisposables.Add(Back.Clicked.Subscribe(_ => _backNavigator.OnBackButtonClick()));
    }

    void BindPlayer()
    {
        // The click comes from this model, not from the control, so the same instance has to be
        // bound and subscribed to.
        var profile = new ButtonModel(labelModel: null);
        Profile.SetBinding(profile);
        Portrait.SetBinding(_profileElementsFactory.CreateObservableAvatarForSocialProfile());
        OnDestroyDisposables.Add(profile.OnClick.Subscribe(_ => _metaNavigator.ChangeModule(ModuleName.Profile)));
        OnDestroyDisposables.Add(
            _state.Observe(player => player.GetDisplayName()).Subscribe(name => Nickname.SetFixedString(name))
        );
        OnDestroyDisposables.Add(_profileBadges.Model.Subscribe(badge => _badgeBinder.SetBinding(ProfileBadge, badge)));
    }

    void SetModule(IModule module)
    {
        // The early return leaves title, bar and rail as they were, which isn't seen while the
        // frame is hidden. The next module that isn't full screen sets all three again.
        if (module.IsFullScreen)
        {
            Hide();
            return;
        }
        Show();
        ModuleTitle.SetBinding(module.ModuleNameLabel);
        // With the default FullModules, the lobby gives PlayerName and the cropped rail, and
        // Roadmap gives ModuleName and the full rail.
        Bar.SwitchState(module.ModuleName == ModuleName.Lobby ? TopHudState.PlayerName : TopHudState.ModuleName);
        Rail.SwitchState(FullModules.Contains(module.ModuleName) ? FullMenu : CropMenu);
    }
}
