using Kestro.Mediator;
using Pexa.Meta.Models.FandraPass;
using Pexa.Meta.Operations;

namespace Pexa.Meta.Presenters.Pass;

/// <summary>The poster of a season, with its hero alive in front of it.</summary>
public sealed class FandraPassVisualInfoControl : BaseControl<FandraPassVisualModel>
{
    ICharacterRenderer _renderer = null!;
    IHeroRendererParamsFactory _heroParams = null!;
    IDialogDataQueue _dialogs = null!;
    IMediator _mediator = null!;

    public PexaTextWrapper? SeasonName { get; set; }
    public ExtendedImage? Poster { get; set; }
    public ExtendedImage[] Gems { get; set; } = [];

    /// <summary>Popups borrow the renderer, so a screen gets its hero back when they have gone.</summary>
    public bool LiesBehindDialogs { get; set; }

    public void SetDependencies(
        ICharacterRenderer renderer,
        IHeroRendererParamsFactory heroParams,
        IDialogDataQueue dialogs,
        IMediator mediator
    )
    {
        _renderer = renderer;
        _heroParams = heroParams;
        _dialogs = dialogs;
        _mediator = mediator;
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        SeasonName?.SetAlias(Model.SeasonName);
        Poster?.LoadSpriteByPath(Model.PanelSprite);
        foreach (var gem in Gems)
            gem.LoadSpriteByPath(Model.PanelEffectSprite);

        if (LiesBehindDialogs)
            modelBindings.Add(_dialogs.CurrentItem.Where(dialog => dialog == null).Subscribe(_ => ShowHero()));
        else
            ShowHero();
    }

    /// <summary>In the player's colours, but at his highest grade.</summary>
    void ShowHero()
    {
        var look = _mediator.Dispatch(new HeroQuery.GetHeroCustomizationSettings(Model.HeroId));
        var grade = _mediator.Dispatch(new HeroQuery.GetHeroUnitById(Model.HeroId)).StaticHeroModel.MaxLevel - 1;
        _renderer.SetAndLoadCharacter(
            _heroParams.Create(Model.HeroId, grade, look.SkinColor, look.HairColor, look.ShaderId)
        );
    }
}
