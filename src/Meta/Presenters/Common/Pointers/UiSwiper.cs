namespace Pexa.Meta.Presenters.Common;

/// <summary>Distinguishes swipes from clicks, on the button of its own object.</summary>
public sealed class UiSwiper : UIElementBase, IPointerDown, IPointerUp
{
    readonly ReactiveEvent<Unit> _onSwipeLeft = new(),
        _onSwipeRight = new(),
        _onClick = new();
    float _startX;
    bool _swipeDetected;

    public Button Button { get; set; } = null!;

    /// <summary>Distance in pixels from which on a movement is a swipe.</summary>
    public float SwipeThreshold { get; set; } = 50;
    public bool IsTouching { get; private set; }

    /// <summary>Raised when the pointer has moved to the right, which brings in what lies on the left.</summary>
    public IObservable<Unit> OnSwipeLeft => _onSwipeLeft;
    public IObservable<Unit> OnSwipeRight => _onSwipeRight;
    public IObservable<Unit> OnClick => _onClick;

    public void OnPointerDown(PointerData pointer)
    {
        _startX = pointer.Position.X;
        IsTouching = true;
        _swipeDetected = false;
    }

    public void OnPointerUp(PointerData pointer)
    {
        if (!IsTouching)
            return;
        IsTouching = false;
        var moved = pointer.Position.X - _startX;
        _swipeDetected = MathF.Abs(moved) >= SwipeThreshold;
        if (_swipeDetected)
            (moved > 0 ? _onSwipeLeft : _onSwipeRight).Raise();
    }

    protected override void OnEnabled() =>
        OnDisableDisposables.Add(Button.Clicked.Where(_ => !_swipeDetected).Subscribe(_onClick.Raise));
}
