/*
 * Keeps optional scrollbars and the scrolled content in step, in both directions. FollowBars
 * subscribes to the bars once the view is awake, and FollowBar turns a bar's new value into a
 * content position. In the other direction, OnLateFrame calls FitScrollbars to show bars and
 * reserve their room, and then UpdateScrollbars if something has moved. The flag _isUpdatingBars
 * keeps the second direction from triggering the first.
 */
using System.Reactive.Disposables;

namespace Kestro.UI;

public enum ScrollbarVisibility
{
    Permanent,
    AutoHide,
    AutoHideAndExpandViewport,
}

public partial class QuibScrollRect
{
    readonly SerialDisposable _horizontalBarChanges = new();
    readonly SerialDisposable _verticalBarChanges = new();
    bool _isAwake,
        _isUpdatingBars;

    public Scrollbar? HorizontalScrollbar
    {
        get;
        set
        {
            field = value;
            FollowBars();
        }
    }
    public Scrollbar? VerticalScrollbar
    {
        get;
        set
        {
            field = value;
            FollowBars();
        }
    }
    public ScrollbarVisibility HorizontalScrollbarVisibility { get; set; }
    public ScrollbarVisibility VerticalScrollbarVisibility { get; set; }

    /// <summary>Space between the viewport and the scrollbar.</summary>
    public float HorizontalScrollbarSpacing { get; set; }
    public float VerticalScrollbarSpacing { get; set; }

    protected override void OnAwake()
    {
        _isAwake = true;
        FollowBars();
    }

    void FollowBars()
    {
        // A template has bars, but isn't scrolled.
        if (!_isAwake)
            return;
        // Assigning to a SerialDisposable ends the previous subscription, so a replaced bar no
        // longer moves the content; a null bar leaves no subscription.
        _horizontalBarChanges.Disposable = HorizontalScrollbar?.Changed.Subscribe(value => FollowBar(value, 0));
        _verticalBarChanges.Disposable = VerticalScrollbar?.Changed.Subscribe(value => FollowBar(value, 1));
    }

    void FollowBar(float value, int axis)
    {
        if (!_isUpdatingBars && IsRunning)
            SetNormalizedPosition(value, axis);
    }

    void UpdateScrollbars()
    {
        // Without the flag, a Changed event raised by these assignments would reach
        // SetNormalizedPosition, which can move the content and clear its velocity.
        _isUpdatingBars = true;
        // A view of 400 over content of 1000 gives 0.4. Pulled 100 beyond an end, it gives (400 -
        // 100) / 1000 = 0.3, so the handle shrinks.
        var visibleShare = (ViewRect.Size - Vector2.Abs(CalculateOffset(Vector2.Zero))) / ContentBounds.Size;
        HorizontalScrollbar?.Size = visibleShare.X;
        VerticalScrollbar?.Size = visibleShare.Y;
        HorizontalScrollbar?.Value = NormalizedAlong(0);
        VerticalScrollbar?.Value = NormalizedAlong(1);
        _isUpdatingBars = false;
    }

    void FitScrollbars()
    {
        // The vertical bar takes width and the horizontal one height, hence the crossed order.
        var room = new Vector2(
            Fit(VerticalScrollbar, VerticalScrollbarVisibility, VerticalScrollbarSpacing, 1),
            Fit(HorizontalScrollbar, HorizontalScrollbarVisibility, HorizontalScrollbarSpacing, 0)
        );
        var rightExpands = VerticalScrollbarVisibility == ScrollbarVisibility.AutoHideAndExpandViewport;
        var belowExpands = HorizontalScrollbarVisibility == ScrollbarVisibility.AutoHideAndExpandViewport;
        if (rightExpands || belowExpands)
            Viewport?.Fill(new Vector4(0, room.Y, room.X, 0));
        // The scrollbars must not overlap in the corner.
        if (rightExpands)
            Stretch(HorizontalScrollbar?.Rect, 0, 0, room.X);
        if (belowExpands)
            Stretch(VerticalScrollbar?.Rect, 1, room.Y, 0);
    }

    /// <summary>Stretches a scrollbar along its parent, with margins at its ends.</summary>
    static void Stretch(RectTransform? bar, int axis, float start, float end)
    {
        if (bar == null)
            return;
        bar.AnchorMin = With(bar.AnchorMin, 0);
        bar.AnchorMax = With(bar.AnchorMax, 1);
        bar.OffsetMin = With(bar.OffsetMin, start);
        bar.OffsetMax = With(bar.OffsetMax, -end);

        Vector2 With(Vector2 vector, float value)
        {
            vector[axis] = value;
            return vector;
        }
    }

    /// <summary>Shows a scrollbar if it is needed, and returns the space that it takes from the viewport.</summary>
    float Fit(Scrollbar? bar, ScrollbarVisibility visibility, float spacing, int axis)
    {
        if (bar == null || visibility == ScrollbarVisibility.Permanent)
            return 0;
        // Content that fits is padded to exactly the size of the view, and the margin of 0.01
        // keeps rounding from showing the bar.
        bar.Object.Active = ContentBounds.Size[axis] > ViewRect.Size[axis] + 0.01f;
        // The index 1 - axis picks the thickness: a bar 20 thick with spacing 4 takes 24.
        return bar.Object.Active && visibility == ScrollbarVisibility.AutoHideAndExpandViewport
            ? bar.Rect.Size[1 - axis] + spacing
            : 0;
    }
}
