namespace Pexa.Meta.PresentationModels;

/// <summary>Whoever opened the layout editor.</summary>
public interface ICustomSettings
{
    /// <summary>Asks the player whether he wants to lose his layout.</summary>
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

    public void ShowResetPopup() => host.ResetCustomSettings(CustomizeFightButtonsModel.ResetCustomControls);
}

/// <summary>The layout that the editor works on.</summary>
public interface ICustomizeFightButtonsPresentationModel
{
    /// <summary>It was reset, and must be shown again.</summary>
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
        settings.ChooseCustomControls(config);
        settings.SetCustomControlsTransform(
            models.ToDictionary(
                one => one.Key,
                one => new UiControlTransform(one.Value.Position.Value, one.Value.Scale.Value)
            )
        );
        settings.SetCustomControlsOpacity(models.ToDictionary(one => one.Key, one => one.Value.Opacity.Value));
    }

    public void ResetCustomControls()
    {
        settings.ResetCustomControls();
        _onUpdate.Raise();
    }

    public void Save() => settings.Save();
}
