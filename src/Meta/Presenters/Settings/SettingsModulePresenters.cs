/*
 * Runs the settings screen in two variants on one base class: one adds social links and a preview
 * of the touch controls, the other a way to leave. The base binds tabs, rows, preview and
 * description to streams of the model, and turns clicks and the stick into calls on it.
 * Subscriptions go through Follow and end with the presenter. The dependencies must be set before
 * OnModuleStart, and each subclass calls the base start before it adds its own bindings.
 */
using Kestro.Localization;
using Kestro.Mediator;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Models.Social;
using Pexa.Meta.Presenters.Lobby;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Presenters.Settings;

public abstract class BaseSettingsModulePresenter<T> : FullscreenModulePresenter<T>
    where T : class, ISettingsModuleModel
{
    IInputDeviceDetector _devices = null!;
    IVirtualPromptButtonFactory _prompts = null!;

    public override ModuleName ModuleName => ModuleName.Settings;

    /// <summary>Whether the settings are saved when the screen ends. False for one that the player never sees.</summary>
    public bool SavesChanges { get; set; } = true;

    public Graphic? Shade { get; set; }
    public CommonCollectionControl Tabs { get; set; } = null!;
    public Button NavigateLeft { get; set; } = null!;
    public Button NavigateRight { get; set; } = null!;
    public RecycleCollectionControl Rows { get; set; } = null!;
    public Button ResetButton { get; set; } = null!;
    public ExtendedImage Preview { get; set; } = null!;
    public DescriptionLabelControl About { get; set; } = null!;
    public UserInfoControl UserInfo { get; set; } = null!;

    public void SetDependency(T model, IInputDeviceDetector devices, IVirtualPromptButtonFactory prompts)
    {
        Model = model;
        _devices = devices;
        _prompts = prompts;
    }

    protected override void OnModuleStart()
    {
        base.OnModuleStart();
        Shade?.Color = Shade.Color.WithAlpha(Model.BackgroundAlpha);
        UserInfo.SetBindingAndSetActive(Model.UserInfo);

        Follow(Model.TabModel, ShowTabs);
        Follow(Model.SectionModel, ShowRows);
        Follow(Model.CurrentSection, section => Preview.LoadSpriteByPath($"settings/{Model.GetPreviewState(section)}"));
        Follow(Model.SettingsDescriptionLabel, About.SetBindingAndSetActive);
        // The device type in use at the start is skipped, because ShowRows makes that selection
        // when the rows arrive. Only later switches of device matter here.
        Follow(_devices.CurrentDeviceType.Skip(1), _ => SelectFirstForPad());

        Follow(NavigateLeft.Clicked, _ => Model.ToPreviousSection());
        Follow(NavigateRight.Clicked, _ => Model.ToNextSection());
        Follow(ResetButton.Clicked, _ => Model.ResetCurrentSectionSettings());
        // Nothing is skipped here, unlike above, since the back button needs its key from the
        // start.
        Follow(_devices.CurrentDeviceType, SetBackKey);

        var stick = _prompts.Create(
            UiKeyCommand.LeftStickAxis,
            repeatOnHold: true,
            Object,
            BottomPanelHintInfo.BottomPanelNavigationHint,
            ClickSoundType.Common
        );
        // Only up and down pass the validation, so Step can treat whatever is not Up as Down. Left
        // and right stay free for the rows that change their value with them.
        Follow(
            stick.OnClickWithDirectionValidation(direction =>
                direction is GridNavDirection.Up or GridNavDirection.Down
            ),
            Step
        );
    }

    /// <summary>
    /// Saves the settings. This works however the module ends: by its back button, with its scene, or with the game.
    /// </summary>
    protected override void OnDestroyed()
    {
        if (SavesChanges)
            Model.Save();
        base.OnDestroyed();
    }

    protected IVirtualPromptButton Key(UiKeyCommand command) =>
        _prompts.Create(command, repeatOnHold: false, Object, clickSoundType: ClickSoundType.Common);

    /// <summary>
    /// Ties a subscription to the life of the presenter. Subscribing without it would leave the
    /// handler running after the screen is gone.
    /// </summary>
    protected void Follow<TValue>(IObservable<TValue> values, Action<TValue> act) =>
        OnDestroyDisposables.Add(values.Subscribe(act));

    /// <summary>A pad opens and closes the settings by the same button, and not by the one that closes dialogs.</summary>
    void SetBackKey(InputDeviceType device) =>
        Back
            .Object.Find<PromptButton>()!
            .SetAliasAndRegisterButton(device.IsGamepad() ? UiKeyCommand.Options : UiKeyCommand.Back);

    void Step(GridNavDirection direction)
    {
        if (direction == GridNavDirection.Up)
            Model.SelectPrevSetting();
        else
            Model.SelectNextSetting();
    }

    void ShowTabs(ICommonCollectionControlModel<IPoolablePresentationModel> tabs)
    {
        Tabs.SetBinding(tabs);
        // With a single tab there is nowhere to go, so both arrows are hidden.
        NavigateLeft.Object.Active = tabs.Items.Count > 1;
        NavigateRight.Object.Active = tabs.Items.Count > 1;
    }

    void ShowRows(IRecycleCollectionPresentationModel<IPoolablePresentationModel> rows)
    {
        // The rows are bound before one is selected, and the selection is made anew for each
        // section.
        Rows.SetBinding(rows);
        SelectFirstForPad();
    }

    /// <summary>
    /// Does nothing unless a gamepad is in use, so other devices start without a selected row.
    /// </summary>
    void SelectFirstForPad()
    {
        if (_devices.CurrentDeviceType.Value.IsGamepad())
            Model.SelectFirstSetting();
    }
}

public sealed class MetaSettingsModulePresenter : BaseSettingsModulePresenter<ISettingsModuleModel>
{
    SocialPanelModel _links = null!;
    ISettingMobilePresentationModel _touch = null!;

    public SocialPanelControl Socials { get; set; } = null!;
    public SettingsMobileControl TouchPreview { get; set; } = null!;

    [Inject]
    public void SetTouchTab(ISettingMobilePresentationModel touch) => _touch = touch;

    /// <summary>
    /// The panel's model is built during injection, so it is ready when OnModuleStart binds it.
    /// </summary>
    [Inject]
    public void SetLinks(IMediator mediator, ILocalizationProvider localization, IToastPublisher toasts) =>
        _links = new SocialPanelModel(mediator, localization, toasts, SocialPlacement.SETTINGS_SOCIALS);

    protected override void OnModuleStart()
    {
        base.OnModuleStart();
        Socials.SetBinding(_links);
        // Added after the base has subscribed to the same stream. The base still loads a sprite
        // for the touch section; that image is only hidden.
        Follow(Model.CurrentSection, section => ShowTouchPreview(section == SettingSection.MobileControls));
    }

    /// <summary>
    /// The two previews exclude each other: the image is active just when the touch preview is
    /// given no model.
    /// </summary>
    void ShowTouchPreview(bool isShown)
    {
        Preview.Object.Active = !isShown;
        TouchPreview.SetBindingAndSetActive(isShown ? _touch : null);
    }
}

public sealed class CoreSettingsModulePresenter : BaseSettingsModulePresenter<CoreSettingsModuleModel>
{
    public ButtonControl Leave { get; set; } = null!;

    protected override void OnModuleStart()
    {
        base.OnModuleStart();
        Leave.SetBinding(Model.LeaveButton);
        var leave = Key(UiKeyCommand.Continue);
        // Leaves the shortcut to the keyboard, so that pressing Continue on a pad does not call
        // Leave.
        leave.SetFilter(skipKeyboard: false, skipGamepad: true);
        Follow(leave.OnClick(), _ => Model.Leave());
    }
}
