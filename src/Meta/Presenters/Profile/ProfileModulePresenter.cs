/*
 * Runs the profile screen: the player's card, the tabs, the grid of items and the character behind
 * them. OnModuleStart opens the model, loads the active hero, and then connects keys, buttons and
 * streams, which stay in OnDestroyDisposables. Input goes to the model, which answers with new
 * items, tabs or an item to focus. SetDependency has to run before the start, since it supplies
 * the model and the services.
 */
using Kestro.QuibGF.State.Container;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.State;

namespace Pexa.Meta.Presenters.Profile;

public sealed class ProfileModulePresenter : FullscreenModulePresenter<IProfileModuleModel>
{
    /// <summary>
    /// Dead zone for moving through the grid, so that a slight push of the stick moves nothing.
    /// </summary>
    const float StickDeadZone = 0.35f;
    IVirtualPromptButtonFactory _prompts = null!;
    ICharacterRenderer _characterRenderer = null!;
    IHeroRendererParamsFactory _renderFactory = null!;
    IReadOnlyStateContainer<Player> _state = null!;

    public override ModuleName ModuleName => ModuleName.Profile;
    public TabCollectionControl TabBar { get; set; } = null!;
    public HeroStatisticCardControl Card { get; set; } = null!;
    public Button Rename { get; set; } = null!;
    public RecycleCollectionControl Items { get; set; } = null!;

    public void SetDependency(
        IProfileModuleModel model,
        IVirtualPromptButtonFactory prompts,
        ICharacterRenderer characterRenderer,
        IHeroRendererParamsFactory renderFactory,
        IReadOnlyStateContainer<Player> state
    )
    {
        Model = model;
        _prompts = prompts;
        _characterRenderer = characterRenderer;
        _renderFactory = renderFactory;
        _state = state;
    }

    protected override void OnModuleStart()
    {
        base.OnModuleStart();
        Model.OnOpen();
        _characterRenderer.SetAndLoadCharacter(_renderFactory.Create(_state.State.Formations.ActiveHeroId));
        // Follows the loading of the hero, since it changes how the renderer displays the
        // character chosen in the call before.
        _characterRenderer.ApplyRenderCustomization(RenderCustomization.DisplayCharacter());
        Card.SetBinding(Model.HeroStatisticCard);
        AddKeys();
        OnDestroyDisposables.Add(Rename.Clicked.Subscribe(_ => Model.RequestChangeName()));
        OnDestroyDisposables.Add(Model.SelectElementWithGrid.Subscribe(Items.FocusOnItem));
        OnDestroyDisposables.Add(Model.CurrentSectionModels.Subscribe(Items.SetBindingAndSetActive));
        // Subscribed last: ShowTabs selects a tab at once, and by then the grid already listens
        // for the items of the section.
        OnDestroyDisposables.Add(Model.TabsModel.Subscribe(ShowTabs));
    }

    protected override void OnBackClick() => Model.CloseModule();

    void AddKeys()
    {
        var stick = _prompts.Create(
            UiKeyCommand.LeftStickAxis,
            repeatOnHold: true,
            Object,
            BottomPanelHintInfo.BottomPanelNavigationHint,
            ClickSoundType.Common
        );
        // Unlike the keys made by Key, the stick repeats while held, so the player can run through
        // many items with one push.
        OnDestroyDisposables.Add(stick.OnClickDirection(deadZone: StickDeadZone).Subscribe(Model.NavigateByGrid));
        OnDestroyDisposables.Add(
            Key(UiKeyCommand.Info, "change_nickname_hint").Subscribe(_ => Model.RequestChangeName())
        );
        OnDestroyDisposables.Add(Key(UiKeyCommand.Continue, "select").Subscribe(_ => Model.SelectHoveredItem()));
    }

    /// <summary>
    /// Creates a key that fires once per press, however long it is held, and whose hint appears
    /// only for gamepads.
    /// </summary>
    IObservable<Vector2> Key(UiKeyCommand command, string hint) =>
        _prompts
            .Create(
                command,
                repeatOnHold: false,
                Object,
                new(hint, ShowBottomPanelHintType.OnlyGamepad),
                ClickSoundType.Common
            )
            .OnClick();

    /// <summary>
    /// Runs for each published tab model, so a new set of tabs starts at the first one, index 0.
    /// The bar is bound before the selection so that it can show it.
    /// </summary>
    void ShowTabs(ITabCollectionModel tabs)
    {
        TabBar.SetBinding(tabs);
        tabs.SelectVirtual(0);
    }
}
