namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>A hero's level, and his cards towards the next.</summary>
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
