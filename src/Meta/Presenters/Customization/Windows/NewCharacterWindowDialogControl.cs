/*
 * Fills the window with one new hero and loads that hero into the character renderer.
 * OnModelUpdate binds the labels, sets the states and starts Steps; the first click on Tap or
 * Continue then runs GoOn, which loads the active character into the same renderer and tells the
 * data to continue. SetDependency has to run before a model is bound, because binding uses the
 * renderer at once.
 */
namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>Dialog that presents a new hero.</summary>
public sealed class NewCharacterWindowDialogControl : StaticDialogControl<NewCharacterWindowDialogData>
{
    ICharacterRenderer _renderer = null!;

    public UpgradeWindowAnimator Steps { get; set; } = null!;
    public ExtendedImage Portrait { get; set; } = null!;

    [States(typeof(HintStateType))]
    public StateSwitcher WayOn { get; set; } = null!;

    [States(typeof(PrestigeStateType))]
    public StateSwitcher Switcher { get; set; } = null!;
    public LabelControl HeroName { get; set; } = null!;
    public RarityLabelControl HeroRarity { get; set; } = null!;
    public RarityLight Tint { get; set; } = null!;
    public Button Tap { get; set; } = null!;
    public Button Continue { get; set; } = null!;
    public HintLabelControl Hint { get; set; } = null!;
    public SceneObject Sparks { get; set; } = null!;

    public void SetDependency(ICharacterRenderer characterRenderer) => _renderer = characterRenderer;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        _renderer.SetAndLoadCharacter(DialogModel.CharacterParams);
        WayOn.SwitchState(DialogModel.HintState);
        Switcher.SwitchState(DialogModel.PrestigeState);
        Portrait.LoadSpriteByPath(DialogModel.IconPath);
        HeroName.SetBinding(DialogModel.NameLabel);
        HeroRarity.SetBinding(DialogModel.Rarity);
        Tint.SetBinding(DialogModel.Rarity);
        Sparks.Active = DialogModel.SparkAnimation;
        Hint.SetBinding(DialogModel.HintLabelPresentationModel);
        // Steps advances during binding here, without waiting for a tap as
        // UpgradeWindowDialogControl does.
        Steps.Click();
        // Merge before Take(1) makes the two buttons share one click: Tap followed by Continue
        // still runs GoOn once.
        modelBindings.Add(Tap.Clicked.Merge(Continue.Clicked).Take(1).Subscribe(_ => GoOn()));
    }

    void GoOn()
    {
        // This has to come first, since closing may present the next new hero at once.
        _renderer.SetAndLoadCharacter(DialogModel.ActiveCharacterParams);
        DialogModel.Continue();
    }
}
