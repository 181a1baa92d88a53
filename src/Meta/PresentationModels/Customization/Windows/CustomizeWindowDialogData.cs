/*
 * Keeps two styles of a hero: the one worn when the window was opened and the one applied last.
 * SetHeroSnapshot fills both and has to run first. The lists are built on subscription by ListOf,
 * whose handlers send hovers to OnHover, which renders a preview, and clicks to OnClick, which
 * goes through Apply to the renderer and the mediator. Previews and clicks start from the applied
 * style, so leaving a preview means rendering that style again. TryClose compares the two styles
 * to decide whether the player must be asked.
 */
using Pexa.Common.Character;
using Pexa.Meta.Models.Hero;

namespace Pexa.Meta.PresentationModels;

/// <summary>The window in which a hero is styled. A click applies a choice at once; moving to it with keys or a pad
/// only previews it. Each of the four lists is null if the hero has no such choice.</summary>
public sealed class CustomizeWindowDialogData : FullScreenPopupData
{
    const string OPEN_SHADER_CONDITION_ALIAS = "condition_unlock_shader_toast";

    /// <summary>The value that stands for the hero's default colour, and for no shader.</summary>
    const int DefaultValue = 0;

    /// <summary>
    /// Pairs an element with the value that is written into the style when it is chosen. That value
    /// can differ from what the element shows, as with the default colour.
    /// </summary>
    sealed record Choice(int Value, ICustomizationElementPresentationModel Element);

    readonly IHeroUnitModel _hero;
    readonly ICharacterRenderer _renderer;
    readonly IHeroRendererParamsFactory _rendererParams;
    readonly IReadOnlyStateContainer<Player> _state;
    readonly IMediator _mediator;
    readonly IToastPublisher _toasts;
    readonly ICustomizationElementModelFactory _elements;
    readonly ICharacterSkinsCollection _skins;
    readonly ICustomizationApplyModel _applyModel;
    readonly ICharacterDiffRenderer _diffRenderer;
    /// <summary>
    /// Holds the running shine. Assigning a new value disposes the previous one, so two animations
    /// don't overlap.
    /// </summary>
    readonly SerialDisposable _diffAnimation = new();
    /// <summary>
    /// The style to return to if the player discards the changes. It stays the same while choices
    /// are applied.
    /// </summary>
    HeroCustomizationSettings _original;
    /// <summary>
    /// The style applied last, and the base for each preview. It changes in Apply, not on hover.
    /// </summary>
    HeroCustomizationSettings _applied;

    public CustomizeWindowDialogData(
        IHeroUnitModel heroUnit,
        ICharacterRenderer characterRenderer,
        IHeroRendererParamsFactory heroRendererParamsFactory,
        IReadOnlyStateContainer<Player> stateContainer,
        IMediator mediator,
        IToastPublisher toastPublisher,
        ICustomizationElementModelFactory customizationElementModelFactory,
        ICharacterSkinsCollection characterSkinsCollection,
        ICustomizationApplyModel applyModel,
        ICharacterDiffRenderer characterDiffRenderer
    )
    {
        _hero = heroUnit;
        _renderer = characterRenderer;
        _rendererParams = heroRendererParamsFactory;
        _state = stateContainer;
        _mediator = mediator;
        _toasts = toastPublisher;
        _elements = customizationElementModelFactory;
        _skins = characterSkinsCollection;
        _applyModel = applyModel;
        _diffRenderer = characterDiffRenderer;
        // Ties the shine to the window, so that it ends when the window is disposed.
        AddToDisposable(_diffAnimation);
    }

    public override FullScreenDialogType DialogType => FullScreenDialogType.CustomizeWindow;
    public LabelModel NameLabel => LabelModel.Alias(_hero.StaticHeroModel.NameAlias);
    /// <summary>
    /// While false, hovers are ignored and a click doesn't light its element, but the click is
    /// still applied.
    /// </summary>
    public bool SelectionEnabled { get; private set; } = true;

    public IObservable<CommonCollectionModel?> SkinGrades =>
        ListOf(HeroCustomizationType.SkinGradeId, GradeChoices, style => style.SkinGradeId);
    public IObservable<CommonCollectionModel?> SkinColors =>
        ColorListOf(
            HeroCustomizationType.SkinColor,
            Colors.SkinColors,
            Skin.DefaultSkinColor,
            _elements.CreateSkinColor,
            style => style.SkinColor
        );
    public IObservable<CommonCollectionModel?> HairColors =>
        ColorListOf(
            HeroCustomizationType.HairColor,
            Colors.HairColors,
            Skin.DefaultHairColor,
            _elements.CreateHairColor,
            style => style.HairColor
        );
    public IObservable<CommonCollectionModel?> Shaders =>
        ListOf(HeroCustomizationType.Shader, ShaderChoices, style => style.ShaderId);

    /// <summary>The element that keys or a pad have moved to.</summary>
    public ICustomizationElementPresentationModel? HighlightedElement
    {
        get;
        private set
        {
            // Setting the same element again must not switch its highlight off, so the old element
            // is left only if it differs from the new one.
            if (field != value)
                field?.HighlightModel.OnHoverExit();
            field = value;
        }
    }

    /// <summary>
    /// Reads the hero's dynamic model anew on each access, so it reflects commands that have
    /// already taken effect.
    /// </summary>
    HeroCustomizationSettings Worn => HeroCustomizationSettings.GetHeroSettings(_hero.DynamicHeroModel!());
    HeroColorsModel Colors => _mediator.Dispatch(new HeroQuery.GetHeroCustomizationColors(_hero.HeroId));
    CharacterSkinReference Skin => _skins.GetSkin(_hero.HeroId);

    /// <summary>True if the hero has unlocked a shader, or could unlock one next.</summary>
    public static bool OffersShaders(IReadOnlyHeroUnitModel hero, IMediator mediator) =>
        mediator.Dispatch(new PrestigeQuery.GetHeroPrestigeShaderIds(hero.HeroId)).UnlockedIds.Count > 0
        || (hero.IsMaxLevel && mediator.Dispatch(new PrestigeQuery.IsPrestigeFeatureUnlocked()));

    /// <summary>Remembers the style that "discard" restores. Call it before the window is shown.</summary>
    public void SetHeroSnapshot()
    {
        // Until this runs both styles hold their default value, and previews would be built on
        // that instead of on what the hero wears.
        _original = Worn;
        _applied = _original;
    }

    public void SetSelectionState(bool isEnabled)
    {
        SelectionEnabled = isEnabled;
        if (isEnabled)
            HighlightedElement?.HighlightModel.OnHoverEnter();
        else if (HighlightedElement != null)
        {
            // The element loses its highlight but stays in HighlightedElement, so that enabling
            // the selection again can light the same one.
            HighlightedElement.HighlightModel.OnHoverExit();
            // Drops a preview that may still be on screen.
            UpdateHero(_applied);
        }
    }

    /// <summary>Returns false if the style has changed. The player is then asked whether to keep
    /// it, and the answer closes the window.</summary>
    public bool TryClose()
    {
        // A preview may be showing, so the applied style is rendered first. The player then
        // decides about what was really applied.
        UpdateHero(_applied);
        if (_applied == _original)
            return true;
        // The callback is the way back: it renders the original style and, as that differs from
        // the applied one, also dispatches it.
        _applyModel.ShowApplyDialog(() => Apply(_original));
        return false;
    }

    /// <summary>
    /// Offers a grade for each level from 1 to the hero's level, but only at the maximum level. A
    /// hero of level 5 that can still grow gives an empty range, and ListOf then emits null.
    /// </summary>
    IEnumerable<Choice> GradeChoices() =>
        from level in Enumerable.Range(1, _hero.IsMaxLevel ? _hero.Level : 0)
        let skin = _mediator.Dispatch(new HeroQuery.GetHeroSkin(_hero.HeroId, level))
        select new Choice(skin.SkinGradeId, _elements.CreateSkinGrade(level));

    IEnumerable<Choice> ShaderChoices()
    {
        if (!OffersShaders(_hero, _mediator))
            yield break;
        // The choice of no shader comes first, ahead of the locked and unlocked ones. Locked
        // shaders are listed too, and OnClick turns them down.
        yield return new(DefaultValue, new DefaultCustomizationElementPresentationModel());
        foreach (var id in _mediator.Dispatch(new PrestigeQuery.GetHeroPrestigeShaderIds(_hero.HeroId)).AllIds)
            yield return new(id, _elements.CreateShader(_hero.HeroId, id));
    }

    IObservable<CommonCollectionModel?> ColorListOf(
        HeroCustomizationType kind,
        IReadOnlyList<int> colors,
        int defaultColor,
        Func<int, ICustomizationElementPresentationModel> createElement,
        Func<HeroCustomizationSettings, int> wornColor
    )
    {
        // A 0 in the list means the default colour, so it is replaced by the real id to get an
        // element that can be drawn. With the default 3, the list 0, 3, 5 becomes 3, 3, 5, and
        // Distinct later reduces it to 3, 5.
        var shown = colors.Select(id => id == DefaultValue ? defaultColor : id).ToList();
        // If the default is missing it is put in front, so the player can return to it: with the
        // default 3, the list 5, 7 becomes 3, 5, 7. An empty list stays empty, because it means
        // that the hero has no such choice.
        if (shown.Count > 0 && !shown.Contains(defaultColor))
            shown.Insert(0, defaultColor);
        return ListOf(
            kind,
            () => shown.Distinct().Select(id => new Choice(StoredValue(id), createElement(id))),
            style => StoredValue(wornColor(style))
        );

        // Maps the default colour back to 0, for choices and for the worn style alike. With the
        // default 3, both a worn 3 and a worn 0 give 0 and select the same element.
        int StoredValue(int id) => id == defaultColor ? DefaultValue : id;
    }

    IObservable<CommonCollectionModel?> ListOf(
        HeroCustomizationType kind,
        Func<IEnumerable<Choice>> createChoices,
        Func<HeroCustomizationSettings, int> wornValue
    ) =>
        Observable.Create<CommonCollectionModel?>(observer =>
        {
            // Turned into a list at once, so that the shown elements and those with handlers are
            // the same objects. Enumerating again would create new ones.
            var choices = createChoices().ToList();
            var list = new SelectableCollectionModel(choices.Select(choice => choice.Element));
            var subscriptions = new CompositeDisposable(list);
            foreach (var choice in choices)
            {
                subscriptions.Add(choice.Element.OnClick.Subscribe(_ => OnClick(kind, choice)));
                // Lets through only the start of a hover, and only while selection is enabled.
                // SelectionEnabled is read at each event, so a change takes effect without
                // subscribing again.
                var hovers = choice.Element.HighlightModel.OnHover.Where(isOn => isOn && SelectionEnabled);
                subscriptions.Add(hovers.Subscribe(_ => OnHover(kind, choice)));
                // The elements belong to this subscription and are disposed with it.
                subscriptions.Add(choice.Element);
            }

            // The state argument is ignored: the state merely says when to look, and the value is
            // read from the hero itself.
            var worn = _state.Observe(_ => wornValue(Worn));
            subscriptions.Add(
                worn.Subscribe(value => choices.FindLast(choice => choice.Value == value)?.Element.SetSelect())
            );
            // Null rather than an empty list tells the view that this choice doesn't exist for the
            // hero.
            observer.OnNext(choices.Count > 0 ? list : null);
            return subscriptions;
        });

    void OnHover(HeroCustomizationType kind, Choice choice)
    {
        HighlightedElement = choice.Element;
        UpdateHero(AppliedWith(kind, choice));
    }

    void OnClick(HeroCustomizationType kind, Choice choice)
    {
        // Set before the lock is checked, so a locked shader becomes the highlighted element too.
        HighlightedElement = choice.Element;
        if (SelectionEnabled)
            choice.Element.HighlightModel.OnHoverEnter();

        // Shaders are the one kind that needs a prestige level; for the others 0 lets the check
        // below pass for any prestige that isn't negative.
        var needed =
            kind == HeroCustomizationType.Shader
                ? _mediator.Dispatch(new PrestigeQuery.GetPrestigeShaderIdLevel(choice.Value))
                : 0;
        // With prestige 1 and a shader that needs 3, the toast names 3 and the applied style stays
        // as it was. With prestige 3 the shader is applied.
        if (_hero.Prestige < needed)
            _toasts.Publish(new ToastModel(LabelModel.Alias(OPEN_SHADER_CONDITION_ALIAS, $"{needed}")));
        else
            Apply(AppliedWith(kind, choice));
    }

    /// <summary>Returns the applied style with a single choice changed, so that
    /// earlier previews leave no trace in it.</summary>
    HeroCustomizationSettings AppliedWith(HeroCustomizationType kind, Choice choice)
    {
        var style = _applied;
        style.Update(kind, choice.Value);
        return style;
    }

    void Apply(HeroCustomizationSettings style)
    {
        // Must come before the assignment of the applied style, because UpdateHero compares the
        // new grade with the old one to decide on the shine.
        UpdateHero(style);
        // Choosing what is already applied renders it again but sends no command.
        if (style != _applied)
            _mediator.Dispatch(new HeroCommand.ApplyHeroStyle(_hero, style));
        _applied = style;
    }

    /// <summary>Shows a style in the renderer. If its grade is higher than the applied one,
    /// the added parts shine for a moment.</summary>
    void UpdateHero(HeroCustomizationSettings style)
    {
        _renderer.SetAndLoadCharacter(_rendererParams.Create(_hero.HeroId, style));
        // Stops the shine of the style shown before, even if the new style starts none.
        _diffAnimation.Disposable = null;
        // From an applied grade 2, showing grade 4 shines and showing grade 1 or 2 doesn't. The
        // skin of the applied style is passed as the one to compare with.
        if (style.SkinGradeId > _applied.SkinGradeId)
            _diffAnimation.Disposable = _diffRenderer.AnimateDiff(
                _rendererParams.Create(_hero.HeroId, _applied).Skin,
                0
            );
    }
}
