namespace Pexa.Meta.Presenters.Settings;

/// <summary>
/// Shows a small preview of the touch controls as they will be in a match, and a button that opens their editor.
/// </summary>
public sealed class SettingsMobileControl : BaseControl<ISettingMobilePresentationModel>
{
    public Button Customize { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        List<ButtonSettingsApplier> appliers = [];
        Object.FindAll(appliers);
        modelBindings.Add(Customize.Clicked.Subscribe(_ => Model.Customize()));
        modelBindings.Add(
            Model.OnTransformUpdate.Subscribe(table => appliers.ForEach(applier => applier.UpdateTransform(table)))
        );
        modelBindings.Add(
            Model.OnOpacityUpdate.Subscribe(table => appliers.ForEach(applier => applier.UpdateOpacity(table)))
        );
    }
}
