/*
 * Builds the touch-control rows in AddRows: two mode rows and a sensitivity slider for both
 * subclasses, then whatever BindPresets adds. The variant for the menus overrides that hook with a
 * row each for opacity and size presets, and feeds a preview. Its two streams carry no data of
 * their own: each raise of _onLayoutChange makes them read the settings again, so a new value must
 * be in the settings before the raise. Customize replaces the player's own layout with the
 * selected one, opens the editor and calls Rebuild when that closes.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The section of the touch controls: the modes of joystick and buttons, the sensitivity and, in the menus, the layout.
/// </summary>
public abstract class SettingMobilePresentationModel(
    IMobileSettingsStorage storage,
    IDialogDataQueue dialogs,
    IMobileGameSettings settings
) : BaseSettingPresentationModel(dialogs, storage)
{
    public override SettingSection Type => SettingSection.MobileControls;

    protected IMobileSettingsStorage Storage { get; } = storage;
    protected IMobileGameSettings Settings { get; } = settings;

    protected override void AddRows(SettingsBuilder rows)
    {
        // The number of the mode doubles as the index of its option: 0 shows "dynamic", 1 shows
        // "static". The order of the options in AddMode must therefore agree with the enum values.
        AddMode("stick_control", (int)Settings.JoystickMode, mode => Settings.JoystickMode = (JoystickMode)mode);
        AddMode(
            "button_control",
            (int)Settings.ButtonControlMode,
            mode => Settings.ButtonControlMode = (ButtonControlMode)mode
        );
        var slider = new SliderControlModel(Settings.GetSensitivity(), 1, 99, LabelModel.Alias("mouse_sensitivity"));
        rows.AddSetting(slider, Settings.SetSensitivity);
        BindPresets(rows);

        void AddMode(string alias, int mode, Action<int> store)
        {
            LabelModel[] options = [LabelModel.Alias("dynamic"), LabelModel.Alias("static")];
            var row = new ArrowControlModel(mode, options, LabelModel.Alias(alias), showToggles: true);
            rows.AddElementWithDescription(row, title: null, LabelModel.Alias($"{alias}_desc"));
            // Stores first and saves second, so that the save includes the new mode. The
            // subscription is handed to the builder to keep.
            rows.Keep(
                row.Changes.Subscribe(chosen =>
                {
                    store(chosen);
                    Settings.Save();
                })
            );
        }
    }

    /// <summary>
    /// Runs after the shared rows are added, so rows from an override come below the slider. The
    /// empty body leaves the core variant without layout rows.
    /// </summary>
    protected virtual void BindPresets(SettingsBuilder rows) { }

    /// <summary>
    /// Resets the sensitivity and selects the default layout. The two modes and the player's own layout are kept.
    /// </summary>
    protected override void OnResetConfirmed()
    {
        Settings.ResetSensitivity();
        base.OnResetConfirmed();
    }
}

public sealed class CoreSettingMobilePresentationModel(
    IMobileSettingsStorage storage,
    IDialogDataQueue dialogs,
    IMobileGameSettings settings
) : SettingMobilePresentationModel(storage, dialogs, settings);

/// <summary>The layout that the preview of the touch controls shows.</summary>
public interface ISettingMobilePresentationModel
{
    IObservable<TransformTable> OnTransformUpdate { get; }
    IObservable<OpacityTable> OnOpacityUpdate { get; }

    /// <summary>
    /// Copies the selected layout to the player's own, selects that, and opens it in the layout editor.
    /// </summary>
    void Customize();
}

public sealed class MetaSettingMobilePresentationModel(
    UiControlsSettingsConfig config,
    IMobileSettingsStorage storage,
    IDialogDataQueue dialogs,
    IMobileGameSettings settings
) : SettingMobilePresentationModel(storage, dialogs, settings), ISettingMobilePresentationModel, ICustomSettings
{
    readonly ReactiveEvent<Unit> _onLayoutChange = new();
    /// <summary>
    /// Holds one subscription at a time: assigning a new one disposes the one before, so opening
    /// the editor repeatedly doesn't add up rebuilds.
    /// </summary>
    readonly SerialDisposable _customizationWindowDisposable = new();

    public IObservable<TransformTable> OnTransformUpdate => _onLayoutChange.Select(_ => Settings.ControlsTransform);
    public IObservable<OpacityTable> OnOpacityUpdate => _onLayoutChange.Select(_ => Settings.ControlsOpacity);

    public void Customize()
    {
        // Both copies must be made before ChooseCustomControls. Once the own layout is selected,
        // ControlsOpacity and ControlsTransform no longer give the preset that the player started
        // from.
        Settings.SetCustomControlsOpacity(Settings.ControlsOpacity);
        Settings.SetCustomControlsTransform(Settings.ControlsTransform);
        Settings.ChooseCustomControls(config);
        var editor = new CustomizeControlsDialogData(this, Settings, config);
        // Subscribes before the editor is queued, so that its closing can't be missed.
        _customizationWindowDisposable.Disposable = editor.OnClose.Subscribe(_ => Rebuild());
        DataQueue.Enqueue(editor);
    }

    public void ResetCustomSettings(Action onConfirmed) =>
        AskToReset("mobile_controls_reset_popup_description", onConfirmed);

    public override void Dispose()
    {
        base.Dispose();
        // Ends the wait for the editor, so that closing it later doesn't rebuild a disposed model.
        _customizationWindowDisposable.Dispose();
    }

    protected override void BindPresets(SettingsBuilder rows)
    {
        rows.AddElement(new ScrollSeparatorPresentationModel(LabelModel.Literal("HUD")));

        // The player's own values are stored at the index after the last preset: with three
        // presets, 0 to 2, they are at 3. Asking for no default makes an empty result mean that
        // none are stored.
        var hasOwnOpacity =
            Storage.GetUiFightElementsOpacityByIndex(config.OpacityPresets.Length, defaultIfNotExist: false).Count > 0;
        // The first control stands for the whole preset in the label, so each preset needs at
        // least one control.
        var opacities = config.OpacityPresets.Select(preset => preset.Controls[0].Param);
        var opacity = PresetRow("transparency", Settings.CurrentOpacityPresetIndex, opacities, hasOwnOpacity);
        rows.AddSetting(opacity, ApplyOpacity);

        var hasOwnLayout =
            Storage.GetUiFightTransformsByIndex(config.TransformPresets.Length, defaultIfNotExist: false).Count > 0;
        var scales = config.TransformPresets.Select(preset => preset.Controls[0].Param.Scale);
        var size = PresetRow("size", Settings.CurrentTransformPresetIndex, scales, hasOwnLayout);
        rows.AddSetting(size, ApplySize);

        // Gives the preview the present layout as soon as the rows are built, without waiting for
        // a change.
        _onLayoutChange.Raise();
    }

    /// <summary>
    /// Labels each fraction as a percentage with up to two decimals: 0.125 becomes "12.5%". The
    /// "custom" option must come last, since its index then equals the number of presets, which is
    /// where the own values are stored.
    /// </summary>
    static ArrowControlModel PresetRow(string alias, int index, IEnumerable<float> fractions, bool hasCustom)
    {
        List<LabelModel> options = [.. fractions.Select(fraction => LabelModel.Literal($"{fraction * 100:0.##}%"))];
        if (hasCustom)
            options.Add(LabelModel.Alias("custom"));
        return new ArrowControlModel(index, options, LabelModel.Alias(alias));
    }

    void ApplyOpacity(int index)
    {
        Log.Info($"Apply transparency preset with index {index}");
        Settings.CurrentOpacityPresetIndex = index;
        _onLayoutChange.Raise();
    }

    void ApplySize(int index)
    {
        Log.Info($"Apply size preset with index {index}");
        Settings.CurrentTransformPresetIndex = index;
        _onLayoutChange.Raise();
    }
}
