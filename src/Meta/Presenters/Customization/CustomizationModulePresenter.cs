/*
 * Drives the customization screen from its module model. SetDependency must run before
 * OnModuleStart, which creates the subscriptions that last as long as the screen: stick
 * navigation, tabs, hero preview and taunt loop. A change of CurrentSection goes to
 * OnChangeSection, which drops the bindings of the old section and connects the same controls to
 * the new one. ShowCards keeps the current list in a field, because ScrollToSelection needs it
 * later, when only the selected name has changed.
 */
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>
/// The locker: a preview of the selected item on the left, and the cards of the current tab on the right.
/// </summary>
public sealed class CustomizationModulePresenter : ModulePresenter
{
    ICustomizationModuleModel _model = null!;
    IVirtualPromptButtonFactory _promptButtons = null!;
    ICharacterRenderer _renderer = null!;
    MetaHeroRenderSettings _renderSettings = null!;
    /// <summary>
    /// Last customization sent to the renderer. Preview writes it and the taunt loop reads it;
    /// until Preview first runs it holds its default value.
    /// </summary>
    RenderCustomization _currentRenderCustomization;
    IRecycleCollectionPresentationModel<IPoolablePresentationModel> _list = null!;

    public override ModuleName ModuleName => ModuleName.Customization;

    public TabCollectionControl TabBar { get; set; } = null!;
    public RecycleCollectionControl Cards { get; set; } = null!;
    public CardRowFitter Shelves { get; set; } = null!;
    public PexaTextWrapper ItemName { get; set; } = null!;
    public RarityLabelControl ItemRarity { get; set; } = null!;
    public SceneObject HintPlate { get; set; } = null!;
    public LabelControl UnlockHint { get; set; } = null!;
    public CustomizationCardsProgressControl Progress { get; set; } = null!;
    public CustomizationUpgradeControl Upgrade { get; set; } = null!;
    public ButtonControl Choose { get; set; } = null!;
    public ButtonControl OnWheel { get; set; } = null!;
    public ButtonControl Style { get; set; } = null!;
    public ToggleControl WinPose { get; set; } = null!;
    public ToggleControl DefeatPose { get; set; } = null!;
    public EmojiPlayControl Bubble { get; set; } = null!;
    public AppearBounceAnimator NamePlate { get; set; } = null!;

    /// <summary>Shines in the colour of the selected item's rarity.</summary>
    public RarityLight Aura { get; set; } = null!;

    public void SetDependency(
        ICustomizationModuleModel model,
        IVirtualPromptButtonFactory virtualPromptButtonFactory,
        ICharacterRenderer characterRenderer,
        MetaHeroRenderSettings metaHeroRenderSettings
    )
    {
        _model = model;
        _promptButtons = virtualPromptButtonFactory;
        _renderer = characterRenderer;
        _renderSettings = metaHeroRenderSettings;
    }

    protected override void OnModuleStart()
    {
        var stick = _promptButtons.Create(
            UiKeyCommand.LeftStickAxis,
            repeatOnHold: true,
            Object,
            BottomPanelHintInfo.BottomPanelNavigationHint,
            ClickSoundType.Common
        );
        // A direction is checked by IsNextCardNavigationAvailable first, and only a press that
        // passes reaches NavigateThroughHeroCards.
        OnDestroyDisposables.Add(
            stick
                .OnClickWithDirectionValidation(_model.IsNextCardNavigationAvailable)
                .Subscribe(_model.NavigateThroughHeroCards)
        );

        // One container serves all sections in turn. It is itself in OnDestroyDisposables, so the
        // bindings of the last section end with the screen.
        var sectionBindings = new CompositeDisposable();
        OnDestroyDisposables.Add(sectionBindings);
        OnDestroyDisposables.Add(_model.CurrentSection.Subscribe(section => OnChangeSection(section, sectionBindings)));
        OnDestroyDisposables.Add(_model.Tabs.Subscribe(TabBar.SetBinding));

        // The first value is skipped, since the heroes' tab itself shows the first hero.
        OnDestroyDisposables.Add(_model.RenderCustomizationObservable.Skip(1).Subscribe(Preview));
        var pause = TimeSpan.FromSeconds(_renderSettings.TauntAnimationLoopInterval);
        // The loop gets a delegate instead of a value, so it can ask for the customization that is
        // current at that moment, not the one from the start of the screen.
        OnDestroyDisposables.Add(_renderer.PlayTauntInLoop(pause, () => _currentRenderCustomization));
    }

    void OnChangeSection(ICustomizationSectionModel section, CompositeDisposable bindings)
    {
        // Clear disposes the old section's subscriptions but leaves the container usable. After
        // Dispose, whatever is added would be disposed at once, and the new section would stay
        // unbound.
        bindings.Clear();
        Cards.List.ScrollPosition = 0;
        // Subscribed before the scrolling below, because ScrollToSelection reads the list that
        // ShowCards stores. The section is captured too, as it tells how many cards go in a row.
        bindings.Add(_model.CollectionModel.Subscribe(list => ShowCards(list, section)));
        bindings.Add(_model.CustomizeButton.Subscribe(Style.SetBindingAndSetActive));
        bindings.Add(section.SelectedItemNameAlias.Subscribe(ShowName));
        bindings.Add(section.SelectedElementRarity.Subscribe(ShowRarity));
        bindings.Add(section.UnlockHint.Subscribe(ShowUnlockHint));
        bindings.Add(section.ProgressPresentationModel.Subscribe(Progress.SetBindingAndSetActive));
        bindings.Add(section.UpgradeModel.Subscribe(Upgrade.SetBindingAndSetActive));
        bindings.Add(section.BottomButtonModel.Subscribe(Choose.SetBindingAndSetActive));
        bindings.Add(section.MiddleButtonModel.Subscribe(OnWheel.SetBindingAndSetActive));
        bindings.Add(section.WinPoseToggle.Subscribe(WinPose.SetBindingAndSetActive));
        bindings.Add(section.DefeatPoseToggle.Subscribe(DefeatPose.SetBindingAndSetActive));
        bindings.Add(section.EmojiPlayModel.Subscribe(Bubble.SetBindingAndSetActive));
        // Extra keys exist only for sections that implement this interface. Their subscription is
        // in the section's bindings, so they stop working when the tab changes.
        if (section is ICustomizationPromptButtons keys)
            bindings.Add(keys.CreateSectionPromptButtons(Object).Subscribe());

        // The list may have been rebuilt, so it is scrolled to the selection two frames later, when it has its size.
        bindings.Add(section.SelectedItemNameAlias.DelayFrame(2).Subscribe(_ => ScrollToSelection()));
    }

    void ShowCards(
        IRecycleCollectionPresentationModel<IPoolablePresentationModel> list,
        ICustomizationSectionModel section
    )
    {
        _list = list;
        // Fit sets the scale and size of the list before the cards are bound to it. With the
        // default card width and gap, 4 cards need 4 * (136 + 16) - 16 = 592 units; with no side
        // padding, a rectangle 1184 wide gives a scale of 2 and a list 592 wide.
        Shelves.Fit(section.GetItemsOnOneLine());
        Cards.SetBinding(list);
    }

    /// <summary>
    /// Runs after a new selected name, against the list that ShowCards stored last. A pending call
    /// is dropped with the section's bindings, so it can't scroll the list of the next tab.
    /// </summary>
    void ScrollToSelection()
    {
        // For the first item the list is scrolled to the very top. There the padding is visible, into which the marks
        // of the first cards extend.
        if (_list.GetCurrentItemIndex() == 0)
            Cards.List.ScrollPosition = 0;
        else
            Cards.FocusOnItem(_list.GetCurrentItemIndex());
    }

    /// <summary>
    /// The plate's animation starts again with every name that arrives, which marks the change of
    /// selection even if the text is the same.
    /// </summary>
    void ShowName(string alias)
    {
        ItemName.SetAlias(alias);
        NamePlate.AnimateAppear();
    }

    /// <summary>
    /// The label and the light take the same rarity id; RarityLight looks up the colour itself.
    /// </summary>
    void ShowRarity(int rarity)
    {
        ItemRarity.SetBinding(rarity);
        Aura.SetBinding(rarity);
    }

    void ShowUnlockHint(ILabelModel? hint)
    {
        HintPlate.Active = hint != null;
        UnlockHint.SetBinding(hint);
    }

    void Preview(RenderCustomization wanted)
    {
        // Stored before it is applied, so the taunt loop and the preview refer to the same
        // customization.
        _currentRenderCustomization = wanted;
        _renderer.ApplyRenderCustomization(wanted);
    }
}
