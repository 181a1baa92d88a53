/*
 * Runs the gacha window. At start it shows either the page or the "unavailable" object, and for
 * the page it connects the streams of the module model to the views, and clicks and stick moves
 * back to the model. Background and side menu lie outside this window, so they go through a
 * provider that Close resets. SetDependency must run before the module starts.
 */
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Presenters.Helpers;

namespace Pexa.Meta.Presenters.Modules.Gacha;

public sealed class GachaModulePresenter : ModulePresenter
{
    const string NAVIGATE_HINT_ALIAS = "gacha_navigate_hint";

    IGachaModuleModel _model = null!;
    IVirtualPromptButtonFactory _virtualPromptButtonFactory = null!;
    ICustomMainMenuProvider _customBackgroundProvider = null!;

    public SceneObject Unavailable { get; set; } = null!;
    public SceneObject Page { get; set; } = null!;
    public GachaDetailsTitleControl Header { get; set; } = null!;
    public LabelControl Description { get; set; } = null!;
    public GachaButtonControl[] RollButtons { get; set; } = [];
    public CommonCollectionControl Banners { get; set; } = null!;
    public GachaRewardLabelsHolderControl Prizes { get; set; } = null!;

    [States(typeof(GachaWindowState))]
    public StateSwitcher Switcher { get; set; } = null!;
    public ExtendedImage Art { get; set; } = null!;
    public Button Details { get; set; } = null!;
    public GachaGuaranteedDropControl Guarantee { get; set; } = null!;

    public override ModuleName ModuleName => ModuleName.Gacha;

    public void SetDependency(
        IGachaModuleModel model,
        IVirtualPromptButtonFactory virtualPromptButtonFactory,
        ICustomMainMenuProvider customBackgroundProvider
    )
    {
        _model = model;
        _virtualPromptButtonFactory = virtualPromptButtonFactory;
        _customBackgroundProvider = customBackgroundProvider;
    }

    public override void Close()
    {
        // Undoes the custom background and side menu, which would otherwise outlast the window.
        // This also runs when there were no banners and nothing was set.
        _customBackgroundProvider.Reset();
        base.Close();
    }

    protected override void OnModuleStart()
    {
        // Read once: without banners nothing below is subscribed, so banners that arrive later do
        // not open the page while this start lasts.
        Page.Active = _model.HasGachaBanners;
        Unavailable.Active = !Page.Active;
        if (!Page.Active)
            return;

        Follow(_model.CustomBackground, _customBackgroundProvider.ShowCustomBackground);
        Follow(_model.CustomSideMenu, _customBackgroundProvider.SetCustomSideMenu);
        Follow(_model.BannersCollectionModel, Banners.SetBinding);
        Follow(_model.DetailsTitle, Header.SetBindingAndSetActive);
        Follow(_model.RollButtons, ShowButtons);
        Follow(_model.GachaGuaranteedDropModel, Guarantee.SetBindingAndSetActive);
        Follow(_model.AdjustableRewardLabelsHolderModel, Prizes.SetBinding);
        Follow(_model.WindowState, state => Switcher.SwitchState(state));
        Follow(_model.Description, Description.SetBindingAndSetActive);
        // The stream is only a signal; the path is read from the model at the moment it fires.
        Follow(_model.OnUpdateVisual, _ => Art.LoadSpriteByPathAndActive(_model.ArtImagePath));
        Follow(Details.Clicked, _ => _model.OnDetailsButtonClick());

        var stick = _virtualPromptButtonFactory.Create(
            UiKeyCommand.LeftStickAxis,
            repeatOnHold: true,
            Object,
            new BottomPanelHintInfo(NAVIGATE_HINT_ALIAS, ShowBottomPanelHintType.OnlyGamepad),
            ClickSoundType.Common
        );
        Follow(stick.OnClickDirection(), _model.Navigate);
    }

    /// <summary>
    /// Subscriptions made here last until the presenter is destroyed, not until Close.
    /// </summary>
    void Follow<T>(IObservable<T> stream, Action<T> show) => OnDestroyDisposables.Add(stream.Subscribe(show));

    void ShowButtons(IReadOnlyList<GachaButtonPresentationModel> buttons)
    {
        // With 2 views and 3 models this logs an error but does not stop: the binding below still
        // runs.
        if (RollButtons.Length < buttons.Count)
            Log.Error($"Buttons count({RollButtons.Length}) is less than models count{buttons.Count}");
        BindingHelper.BindArray(buttons, RollButtons, setActive: true);
    }
}
