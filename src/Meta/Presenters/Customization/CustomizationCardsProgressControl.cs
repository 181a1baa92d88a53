namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>Shows a hero's level, and the number of cards towards the next level.</summary>
public sealed class CustomizationCardsProgressControl : BaseControl<ICustomizationCardsProgressPresentationModel>
{
    public LabelControl Level { get; set; } = null!;
    public ProgressBarControl Bar { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Bar.SetBindingAndSetActive(Model.ProgressBarModel);
        Level.SetBindingAndSetActive(Model.LevelLabel);
    }
}
