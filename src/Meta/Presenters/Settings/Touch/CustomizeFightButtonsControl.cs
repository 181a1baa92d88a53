/*
 * Hosts the dialog and the editor in which touch controls are moved, resized and faded. Each
 * binding builds a model per control and two slider models, and registers their cleanup. A slider
 * changes the selected control's model at once; TryAcceptChanges then keeps or refuses the result,
 * after a rest or at the end of a drag. Moves are saved through each model's Position stream
 * instead. The handlers read _selected, so a control must be selected before sliders and keys are
 * bound.
 */
namespace Pexa.Meta.Presenters.Settings;

public sealed class CustomizeControlsDialogControl : StaticDialogControl<CustomizeControlsDialogData>
{
    public Button ResetButton { get; set; } = null!;
    public CustomizeFightButtonsControl Editor { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Editor.SetBinding(DialogModel.CustomizeFightButtonsModel);
        modelBindings.Add(ResetButton.Clicked.Subscribe(_ => DialogModel.ShowResetPopup()));
    }
}

/// <summary>
/// Editor for the layout of the touch controls. Controls are dragged, and two sliders set size and opacity of the
/// selected one. A change is saved if the control overlaps nothing afterwards.
/// </summary>
public sealed partial class CustomizeFightButtonsControl : BaseControl<ICustomizeFightButtonsPresentationModel>
{
    /// <summary>Seconds that a slider must rest before its value is checked.</summary>
    const float SliderRest = 0.1f;

    /// <summary>
    /// Holds one model per control type and is handed over whole at each save. Two edit controls
    /// with the same key would make Add throw.
    /// </summary>
    readonly Dictionary<CoreUiControlType, EditUiElementPresentationModel> _buttonKeysForModels = [];
    IUIElementSafeZoneProvider _safeZoneProvider = null!;
    UiControlsSettingsConfig _config = null!;
    SliderControlModel _size = null!,
        _opacity = null!;
    EditUiElementControl _selected = null!;
    bool _isShowingLayout;

    public RectTransform SafeZone { get; set; } = null!;
    public EditUiElementControl[] EditControls { get; set; } = [];
    public SettingsCollisionBounds[] Collisions { get; set; } = [];
    public SliderControl SizeSlider { get; set; } = null!;
    public SliderControl OpacitySlider { get; set; } = null!;
    public LabelControl SelectedName { get; set; } = null!;

    CoreUiControlType SelectedKey => _selected.Applier.Key;
    EditUiElementPresentationModel SelectedModel => _buttonKeysForModels[SelectedKey];

    public void SetDependency(IUIElementSafeZoneProvider safeZoneProvider, UiControlsSettingsConfig config)
    {
        _safeZoneProvider = safeZoneProvider;
        _config = config;
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Kept in a local so that the save at disposal reaches the model of this binding, even if
        // Model has been replaced by then.
        var layout = Model;
        _buttonKeysForModels.Clear();
        // The zone and its obstacles are registered before the element models get any position or
        // scale.
        _safeZoneProvider.SetSafeZone(SafeZone);
        foreach (var obstacle in Collisions)
            _safeZoneProvider.AddBounds(obstacle);
        foreach (var element in EditControls)
            BindElement(element, modelBindings);
        UpdateAllFightButtons();

        _size = new SliderControlModel(0, 0, 0, LabelModel.Alias("size"));
        _opacity = new SliderControlModel(0, 0, 0, LabelModel.Alias("transparency"));
        // Fills the range and value of both sliders through UpdateSliders, before BindSlider
        // subscribes to their changes. It needs at least one edit control, as an empty array
        // throws here.
        SelectUIElement(EditControls[0]);
        BindSlider(SizeSlider, _size, scale => SelectedModel.SetScale(scale), modelBindings);
        BindSlider(OpacitySlider, _opacity, opacity => SelectedModel.SetOpacity(opacity), modelBindings);
        BindKeys(modelBindings);

        modelBindings.Add(layout.OnUpdate.Subscribe(_ => OnReset()));
        modelBindings.Add(Disposable.Create(_safeZoneProvider.ClearSafeZone));
        modelBindings.Add(Disposable.Create(layout.Save));
    }

    /// <summary>
    /// Rounding in decimal first leaves whole hundredths, so the cast cuts nothing off: 0.29f
    /// becomes 0.29 and then exactly 29. A binary product can end just below the whole number and
    /// lose a percent.
    /// </summary>
    static int ToPercent(float share) => (int)(Math.Round((decimal)share, 2) * 100);

    void BindElement(EditUiElementControl element, CompositeDisposable bindings)
    {
        var model = new EditUiElementPresentationModel(
            _safeZoneProvider,
            element.Applier.PositionRectTransform,
            element.Bounds,
            SafeZone
        );
        model.SetEditorMode(true);
        _buttonKeysForModels.Add(element.Applier.Key, model);
        element.SetBindingAndEnableSceneObject(model);
        bindings.Add(model);
        bindings.Add(element.Grip.PointerWentDown.Subscribe(_ => SelectUIElement(element)));
        // Skip(1) leaves out the first position, and the flag those written by
        // UpdateAllFightButtons. Any later position saves the whole layout, not just this control.
        bindings.Add(
            model
                .Position.Skip(1)
                .Where(_ => !_isShowingLayout)
                .Subscribe(_ => Model.SaveCustomSettings(_buttonKeysForModels))
        );
    }

    void BindSlider(SliderControl view, SliderControlModel slider, Action<float> apply, CompositeDisposable bindings)
    {
        view.SetBinding(slider);
        bindings.Add(slider);
        // The slider counts in percent and the model in shares, so 85 is applied as 0.85.
        bindings.Add(slider.Changes.Subscribe(percent => apply(percent / 100f)));
        // While a drag goes on, an overlapping value may stay, so the player can slide on past it.
        // A change by key or button is undone after the rest, and a drag is judged finally when it
        // ends.
        bindings.Add(
            slider
                .Changes.Debounce(SliderRest)
                .Subscribe(_ => TryAcceptChanges(resetOnOverlap: !slider.IsDragInProgress))
        );
        bindings.Add(slider.OnEndDrag.Subscribe(_ => TryAcceptChanges(resetOnOverlap: true)));
    }

    void OnReset()
    {
        // A held control is put down first, since its position is about to be overwritten.
        Drop();
        UpdateAllFightButtons();
        UpdateSliders();
    }

    /// <summary>
    /// Shows the current layout. Nothing is saved meanwhile, since half of the controls still have their old values.
    /// </summary>
    void UpdateAllFightButtons()
    {
        var transforms = Model.GetCurrentTransformPreset();
        var opacity = Model.GetCurrentOpacityPreset();
        _isShowingLayout = true;
        foreach (var (key, model) in _buttonKeysForModels)
        {
            model.SetPosition(transforms[key].Position);
            model.SetScale(transforms[key].Scale);
            model.SetOpacity(opacity[key]);
        }
        _isShowingLayout = false;
    }

    void SelectUIElement(EditUiElementControl element)
    {
        Drop();
        // Set after Drop and before the loop, because SelectedKey and UpdateSliders read it.
        _selected = element;
        foreach (var (key, model) in _buttonKeysForModels)
            model.Select(key == SelectedKey);
        SelectedName.SetBinding(LabelModel.Alias($"touch_control_{SelectedKey}"));
        UpdateSliders();
    }

    /// <summary>Sets the sliders to the values that are stored for the selected control.</summary>
    void UpdateSliders()
    {
        Show(_size, Model.GetCurrentTransformPreset(), _config.TransformPresets, transform => transform.Scale);
        Show(_opacity, Model.GetCurrentOpacityPreset(), _config.OpacityPresets, opacity => opacity);

        void Show<T>(
            SliderControlModel slider,
            IReadOnlyDictionary<CoreUiControlType, T> current,
            UiControlsTransformPresets<T>[] presets,
            Func<T, float> share
        )
        {
            // The first and last presets give the limits, so the config must list them in rising
            // order: shares of 0.8 and 1.5 give a range of 80 to 150.
            slider.SetRange(Percent(presets[0].Settings), Percent(presets[^1].Settings));
            slider.SetValue(Percent(current));

            int Percent(IReadOnlyDictionary<CoreUiControlType, T> table) => ToPercent(share(table[SelectedKey]));
        }
    }

    /// <summary>
    /// Saves the layout if the model accepts the scaling. Changes of opacity take this path too, so
    /// they are also saved only then. On a refusal with resetOnOverlap, the sliders return to the
    /// stored values.
    /// </summary>
    void TryAcceptChanges(bool resetOnOverlap)
    {
        if (SelectedModel.AcceptScaling(resetOnOverlap))
            Model.SaveCustomSettings(_buttonKeysForModels);
        else if (resetOnOverlap)
            UpdateSliders();
    }
}
