/*
 * Connects the editor of the touch layout to the stored settings. The dialog creates the model
 * that the editor works on, and hands the model's reset to the host section, which asks the player
 * first. The model reads the selected layout from the settings, writes edited controls back as the
 * player's own layout, and tells the view to read again after a reset.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>Implemented by the settings section that opens the layout editor.</summary>
public interface ICustomSettings
{
    /// <summary>Asks the player to confirm that their own layout is reset.</summary>
    void ResetCustomSettings(Action onConfirmed);
}

public sealed class CustomizeControlsDialogData(
    ICustomSettings host,
    IMobileGameSettings settings,
    UiControlsSettingsConfig config
) : FullScreenPopupData
{
    public override FullScreenDialogType DialogType => FullScreenDialogType.CustomizeControls;
    public ICustomizeFightButtonsPresentationModel CustomizeFightButtonsModel { get; } =
        new CustomizeFightButtonsPresentationModel(settings, config);

    /// <summary>
    /// The reset is passed as a callback, so nothing changes until the host invokes it.
    /// </summary>
    public void ShowResetPopup() => host.ResetCustomSettings(CustomizeFightButtonsModel.ResetCustomControls);
}

/// <summary>The layout of the touch controls that the editor changes.</summary>
public interface ICustomizeFightButtonsPresentationModel
{
    /// <summary>Fires when the layout was reset, and the view must show it again.</summary>
    IObservable<Unit> OnUpdate { get; }

    TransformTable GetCurrentTransformPreset();
    OpacityTable GetCurrentOpacityPreset();
    void SaveCustomSettings(IReadOnlyDictionary<CoreUiControlType, EditUiElementPresentationModel> models);
    void ResetCustomControls();
    void Save();
}

public sealed class CustomizeFightButtonsPresentationModel(
    IMobileGameSettings settings,
    UiControlsSettingsConfig config
) : ICustomizeFightButtonsPresentationModel
{
    readonly ReactiveEvent<Unit> _onUpdate = new();

    public IObservable<Unit> OnUpdate => _onUpdate;

    public TransformTable GetCurrentTransformPreset() => settings.ControlsTransform;

    public OpacityTable GetCurrentOpacityPreset() => settings.ControlsOpacity;

    public void SaveCustomSettings(IReadOnlyDictionary<CoreUiControlType, EditUiElementPresentationModel> models)
    {
        // Without this, the tables below would be stored while a preset stayed selected, and the
        // getters would go on returning that preset.
        settings.ChooseCustomControls(config);
        // Copies the values as they are now; later edits in the models need another call.
        settings.SetCustomControlsTransform(
            models.ToDictionary(
                control => control.Key,
                control => new UiControlTransform(control.Value.Position.Value, control.Value.Scale.Value)
            )
        );
        settings.SetCustomControlsOpacity(
            models.ToDictionary(control => control.Key, control => control.Value.Opacity.Value)
        );
    }

    public void ResetCustomControls()
    {
        settings.ResetCustomControls();
        // Raised after the tables are replaced, so that an observer that reads the layout in
        // response doesn't get the old one.
        _onUpdate.Raise();
    }

    public void Save() => settings.Save();
}
