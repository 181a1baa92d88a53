namespace Pexa.Meta.Presenters.Settings;

/// <summary>The touch controls in small, as they will be in a match, and the way to the editor.</summary>
public sealed class SettingsMobileControl : BaseControl<ISettingMobilePresentationModel>
{
    public Button Customize { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        List<ButtonSettingsApplier> appliers = [];
        Object.FindAll(appliers);
        modelBindings.Add(Customize.Clicked.Subscribe(_ => Model.Customize()));
        modelBindings.Add(
            Model.OnTransformUpdate.Subscribe(table => appliers.ForEach(one => one.UpdateTransform(table)))
        );
        modelBindings.Add(Model.OnOpacityUpdate.Subscribe(table => appliers.ForEach(one => one.UpdateOpacity(table))));
    }
}
