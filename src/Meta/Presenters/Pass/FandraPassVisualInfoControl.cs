using Kestro.Mediator;
using Pexa.Meta.Models.FandraPass;
using Pexa.Meta.Operations;

namespace Pexa.Meta.Presenters.Pass;

/// <summary>Shows the poster of a season, with the season's hero in front of it.</summary>
public sealed class FandraPassVisualInfoControl : BaseControl<FandraPassVisualModel>
{
    ICharacterRenderer _renderer = null!;
    IHeroRendererParamsFactory _heroParams = null!;
    IDialogDataQueue _dialogs = null!;
    IMediator _mediator = null!;

    public PexaTextWrapper? SeasonName { get; set; }
    public ExtendedImage? Poster { get; set; }
    public ExtendedImage[] Gems { get; set; } = [];

    /// <summary>
    /// Whether dialogs can cover this view. Dialogs use the same renderer, so the hero is loaded again when they have
    /// closed.
    /// </summary>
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

    /// <summary>Shows the hero in the player's colours, but with the highest grade.</summary>
    void ShowHero()
    {
        var customization = _mediator.Dispatch(new HeroQuery.GetHeroCustomizationSettings(Model.HeroId));
        var grade = _mediator.Dispatch(new HeroQuery.GetHeroUnitById(Model.HeroId)).StaticHeroModel.MaxLevel - 1;
        _renderer.SetAndLoadCharacter(
            _heroParams.Create(
                Model.HeroId,
                grade,
                customization.SkinColor,
                customization.HairColor,
                customization.ShaderId
            )
        );
    }
}
