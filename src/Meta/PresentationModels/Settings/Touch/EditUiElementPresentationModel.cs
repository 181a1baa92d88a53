using Engine.UI;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// One touch control in the layout editor. If a drag ends where the control overlaps another, it is undone.
/// </summary>
public sealed class EditUiElementPresentationModel : IUIElementBounds, IDisposable
{
    readonly IUIElementSafeZoneProvider _safeZoneProvider;
    readonly RectTransform _rectTransform;
    readonly IDisposable _draggableUIElementDisposable;
    readonly ReactiveProperty<bool> _selected = new();
    readonly ReactiveProperty<bool> _overlap = new();
    readonly ReactiveProperty<bool> _editorMode = new();
    readonly ReactiveProperty<float> _scale = new(1);
    readonly ReactiveProperty<float> _opacity = new(1);
    readonly ReactiveProperty<Vector2> _position = new();
    readonly ReactiveEvent<Unit> _resetScale = new();
    readonly ReactiveEvent<Unit> _acceptScale = new();

    /// <param name="moved">The rectangle that a drag moves.</param>
    /// <param name="bounds">The rectangle that must not overlap that of another control.</param>
    public EditUiElementPresentationModel(
        IUIElementSafeZoneProvider provider,
        RectTransform moved,
        RectTransform bounds,
        RectTransform safeZone
    )
    {
        _safeZoneProvider = provider;
        _rectTransform = moved;
        BoundsRectTransform = bounds;
        DraggableUIElement = new DraggableUIElementPresentationModel(bounds, safeZone);
        _draggableUIElementDisposable = DraggableUIElement.OnBeginMoveElement.Subscribe(OnBeginMoveElement);
    }

    public RectTransform BoundsRectTransform { get; }
    public DraggableUIElementPresentationModel DraggableUIElement { get; }
    public IReadOnlyReactiveProperty<bool> Selected => _selected;
    public IReadOnlyReactiveProperty<bool> Overlap => _overlap;
    public IReadOnlyReactiveProperty<bool> EditorMode => _editorMode;
    public IReadOnlyReactiveProperty<float> Scale => _scale;
    public IReadOnlyReactiveProperty<float> Opacity => _opacity;

    /// <summary>The last valid position of the control.</summary>
    public IReadOnlyReactiveProperty<Vector2> Position => _position;

    /// <summary>Fires when the view must undo the last change of size.</summary>
    public IObservable<Unit> ResetScale => _resetScale;

    /// <summary>Fires when a change of size has ended.</summary>
    public IObservable<Unit> AcceptScale => _acceptScale;

    public void Select(bool isSelected) => _selected.Value = isSelected && _editorMode.Value;

    public void SetEditorMode(bool isEdited)
    {
        _editorMode.Value = isEdited;
        Select(_selected.Value);
        if (isEdited)
            _safeZoneProvider.AddBounds(this);
        else
            _safeZoneProvider.RemoveBounds(this);
    }

    public void SetScale(float scale)
    {
        _scale.Value = scale;
        _safeZoneProvider.CheckOverlaps();
    }

    public void SetOpacity(float opacity) => _opacity.Value = opacity;

    public void SetPosition(Vector2 position) => _position.Value = position;

    public void SetOverlap(bool overlaps) => _overlap.Value = overlaps;

    /// <summary>Ends a change of size. Returns whether the new size is valid, and may be saved.</summary>
    public bool AcceptScaling(bool resetScaleOnOverlap)
    {
        var overlaps = _overlap.Value;
        if (overlaps && resetScaleOnOverlap)
            _resetScale.Raise();
        if (overlaps)
            _safeZoneProvider.CheckOverlaps();
        _acceptScale.Raise();
        return !overlaps;
    }

    public void Dispose()
    {
        _draggableUIElementDisposable.Dispose();
        _safeZoneProvider.RemoveBounds(this);
    }

    void OnBeginMoveElement(bool isMoving)
    {
        if (isMoving)
        {
            _safeZoneProvider.StartCheckOverlaps();
            return;
        }
        _safeZoneProvider.StopCheckOverlaps();

        // The control may have moved after this frame's check.
        _safeZoneProvider.CheckOverlaps();
        if (!_overlap.Value)
        {
            SetPosition(_rectTransform.AnchoredPosition);
            return;
        }
        DraggableUIElement.ResetToPreviousPosition();
        _safeZoneProvider.CheckOverlaps();
    }
}

public sealed class DraggableUIElementPresentationModel(RectTransform bounds, RectTransform safeZone)
{
    /// <summary>
    /// Tolerance in pixels, so that a control at the very edge of the safe zone doesn't count as outside because of
    /// rounding.
    /// </summary>
    const float EdgeTolerance = 0.25f;

    readonly ReactiveEvent<bool> _onBeginMoveElement = new();
    readonly ReactiveEvent<Unit> _resetPosition = new();

    /// <summary>True at the start of a move, false at its end.</summary>
    public IObservable<bool> OnBeginMoveElement => _onBeginMoveElement;

    /// <summary>Fires when the view must move the control back to where the drag began.</summary>
    public IObservable<Unit> ResetPosition => _resetPosition;

    public void BeginDragElement(bool isMoving) => _onBeginMoveElement.Raise(isMoving);

    public void ResetToPreviousPosition() => _resetPosition.Raise();

    /// <summary>
    /// The centre position nearest to the given one at which the whole control is in the safe zone, in pixels.
    /// </summary>
    public Vector2 KeepInSafeZone(Vector2 center)
    {
        var zone = UIElementSafeZoneProvider.OnScreen(safeZone).Shrink(EdgeTolerance);
        var half = UIElementSafeZoneProvider.OnScreen(bounds).Size / 2;
        return Vector2.Clamp(center, zone.Min + half, zone.Max - half);
    }
}
