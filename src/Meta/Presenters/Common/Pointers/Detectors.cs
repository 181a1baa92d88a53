/*
 * Turns pointer callbacks of the scene into streams that other objects can subscribe to, or, in
 * DragBlocker, swallows them. The detectors keep no state: each callback raises its event at once,
 * and what a gesture means is left to the subscribers.
 */
namespace Pexa.Meta.Presenters.Common;

public sealed class DragDetector : SceneBehaviour, IDrag, IPointerDown, IPointerUp
{
    readonly ReactiveEvent<Vector2> _onDrag = new();
    readonly ReactiveEvent<Unit> _onTouchDown = new(),
        _onTouchUp = new();

    /// <summary>Raised with the movement since the last event, in pixels.</summary>
    public IObservable<Vector2> OnDragEvent => _onDrag;
    /// <summary>
    /// Raised on every press, even if no drag follows, so a plain tap gives a start and a stop
    /// without movement between them.
    /// </summary>
    public IObservable<Unit> OnDragStartEvent => _onTouchDown;
    public IObservable<Unit> OnDragStopEvent => _onTouchUp;

    public void OnDrag(PointerData pointer) => _onDrag.Raise(pointer.Delta);

    public void OnPointerDown(PointerData pointer) => _onTouchDown.Raise();

    public void OnPointerUp(PointerData pointer) => _onTouchUp.Raise();
}

public sealed class HoverDetector : SceneBehaviour, IPointerEnter, IPointerExit
{
    readonly ReactiveEvent<Unit> _onHoverEnter = new(),
        _onHoverExit = new();

    public IObservable<Unit> OnHoverEnter => _onHoverEnter;
    public IObservable<Unit> OnHoverExit => _onHoverExit;

    public void OnPointerEnter(PointerData pointer) => _onHoverEnter.Raise();

    public void OnPointerExit(PointerData pointer) => _onHoverExit.Raise();
}

/// <summary>Catches drags, so that a list behind this object doesn't scroll.</summary>
public sealed class DragBlocker : SceneBehaviour, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>
    /// Having the handlers is enough to catch the drag, so their bodies stay empty.
    /// </summary>
    public void OnBeginDrag(PointerData pointer) { }

    public void OnDrag(PointerData pointer) { }

    public void OnEndDrag(PointerData pointer) { }
}
