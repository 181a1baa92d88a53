/*
 * Scene side of the touch layout editor: a control with its ring, the handler that drags it, and
 * the areas it must not cover. Pointer events and key steps become calls on the models, and the
 * models' streams come back as scale, opacity, position and ring state. ResetScale and
 * ResetPosition restore the values that are remembered here.
 */
namespace Pexa.Meta.Presenters.Settings;

/// <summary>A touch control in the editor. A ring shows whether it is selected, or overlaps something.</summary>
public sealed class EditUiElementControl : BaseControl<EditUiElementPresentationModel>
{
    const string Disable = "Disable",
        Selected = "Selected",
        Collision = "Collision";

    /// <summary>
    /// Scale from before the changes not yet accepted, or null if there are none.
    /// </summary>
    float? _startScale;

    public ButtonSettingsApplier Applier => Object.Get<ButtonSettingsApplier>()!;
    public DraggableUIElementControl DragHandler => Object.Get<DraggableUIElementControl>()!;
    public Button Grip { get; set; } = null!;
    public RectTransform Bounds { get; set; } = null!;

    [States(Disable, Selected, Collision)]
    public StateSwitcher Marks { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Either stream leads to the same method, which reads both current values, so their order
        // does not matter.
        modelBindings.Add(Model.Selected.Merge(Model.Overlap).Subscribe(_ => UpdateState()));
        modelBindings.Add(Model.EditorMode.Subscribe(isEdited => DragHandler.Enabled = isEdited));
        modelBindings.Add(Model.Scale.Subscribe(Scale));
        modelBindings.Add(Model.ResetScale.Subscribe(_ => ResetScale()));
        modelBindings.Add(Model.AcceptScale.Subscribe(_ => _startScale = null));
        modelBindings.Add(Model.Opacity.Subscribe(opacity => Applier.Face.Alpha = opacity));
        modelBindings.Add(Model.Position.Subscribe(Applier.SetPosition));
        DragHandler.SetBinding(Model.DraggableUIElement);
    }

    /// <summary>
    /// An overlap hides the selection, since it is tested first.
    /// </summary>
    void UpdateState() =>
        Marks.SwitchState(
            Model.Overlap.Value ? Collision
            : Model.Selected.Value ? Selected
            : Disable
        );

    void Scale(float scale)
    {
        // Only the first change after an accepted one is remembered: going from 1.0 over 1.2 to
        // 1.4, a reset returns to 1.0, not 1.2.
        _startScale ??= Applier.Body.Scale.X;
        Applier.SetScale(scale);
    }

    void ResetScale()
    {
        if (Model.Overlap.Value && _startScale is { } scale)
            Applier.SetScale(scale);
    }
}

/// <summary>Lets its object be moved with a pointer, or in steps.</summary>
public sealed class DraggableUIElementControl
    : BaseControl<DraggableUIElementPresentationModel>,
        IBeginDrag,
        IDrag,
        IEndDrag
{
    IMetaAudioPlayer _audio = null!;
    Vector2 _dragOffset,
        _previousPosition;

    public Hash128 RefusedSound { get; set; } = Hash128.Of("ui/wrong");

    RectTransform Target => Object.GetOrAdd<RectTransform>();

    public void SetDependency(IMetaAudioPlayer audio) => _audio = audio;

    public void OnBeginDrag(PointerData pointer)
    {
        // Keeps the grabbed spot under the pointer: pressed at 110 with the object at 100, the
        // offset is 10, so a pointer at 130 moves it to 120.
        _dragOffset = pointer.PressPosition - Target.Position.AsVector2();
        PickUp();
    }

    public void OnDrag(PointerData pointer) => MoveTo(pointer.Position - _dragOffset);

    public void OnEndDrag(PointerData pointer) => PutDown();

    public void PickUp()
    {
        // Stored before the model hears of the drag, for both pointer and keys, as the place to
        // return to.
        _previousPosition = Target.AnchoredPosition;
        Model.BeginDragElement(true);
    }

    public void MoveBy(Vector2 points) => MoveTo(Target.ToWorld(points).AsVector2());

    public void PutDown() => Model.BeginDragElement(false);

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        modelBindings.Add(Model.ResetPosition.Subscribe(_ => ResetToPreviousPosition()));

    /// <summary>
    /// Pointer and key moves both pass through here, so the model limits each of them to the safe
    /// zone.
    /// </summary>
    void MoveTo(Vector2 pixel) => Target.Position = new Vector3(Model.KeepInSafeZone(pixel), 0);

    void ResetToPreviousPosition()
    {
        Target.AnchoredPosition = _previousPosition;
        _audio.PlayOneShotSound(RefusedSound);
    }
}

/// <summary>An area of the HUD that no touch control may cover.</summary>
public sealed class SettingsCollisionBounds : SceneBehaviour, IUIElementBounds
{
    public RectTransform BoundsRectTransform => Object.GetOrAdd<RectTransform>();

    /// <summary>
    /// Required by the interface; an obstacle has no ring to change.
    /// </summary>
    public void SetOverlap(bool overlaps) { }
}
