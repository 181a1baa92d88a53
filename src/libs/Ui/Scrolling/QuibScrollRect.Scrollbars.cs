using System.Numerics;
using Engine.UI;

namespace Kestro.UI;

public enum ScrollbarVisibility
{
    Permanent,
    AutoHide,
    AutoHideAndExpandViewport,
}

public partial class QuibScrollRect
{
    bool _isUpdatingBars;

    public Scrollbar? HorizontalScrollbar { get; set; }
    public Scrollbar? VerticalScrollbar { get; set; }
    public ScrollbarVisibility HorizontalScrollbarVisibility { get; set; }
    public ScrollbarVisibility VerticalScrollbarVisibility { get; set; }

    /// <summary>Between the viewport and a bar that it makes room for.</summary>
    public float HorizontalScrollbarSpacing { get; set; }
    public float VerticalScrollbarSpacing { get; set; }

    protected override void OnAwake()
    {
        HorizontalScrollbar?.Changed.Subscribe(value => FollowBar(value, 0));
        VerticalScrollbar?.Changed.Subscribe(value => FollowBar(value, 1));
    }

    void FollowBar(float value, int axis)
    {
        if (!_isUpdatingBars && IsRunning)
            SetNormalizedPosition(value, axis);
    }

    void UpdateScrollbars()
    {
        _isUpdatingBars = true;
        var seen = (ViewRect.Size - Vector2.Abs(CalculateOffset(Vector2.Zero))) / ContentBounds.Size;
        HorizontalScrollbar?.Size = seen.X;
        VerticalScrollbar?.Size = seen.Y;
        HorizontalScrollbar?.Value = NormalizedAlong(0);
        VerticalScrollbar?.Value = NormalizedAlong(1);
        _isUpdatingBars = false;
    }

    void FitScrollbars()
    {
        var room = new Vector2(
            Fit(VerticalScrollbar, VerticalScrollbarVisibility, VerticalScrollbarSpacing, 1),
            Fit(HorizontalScrollbar, HorizontalScrollbarVisibility, HorizontalScrollbarSpacing, 0)
        );
        if (
            ScrollbarVisibility.AutoHideAndExpandViewport is var expands
            && (HorizontalScrollbarVisibility == expands || VerticalScrollbarVisibility == expands)
        )
            Viewport?.Fill(new Vector4(0, room.Y, room.X, 0));
    }

    /// <summary>Shows a bar while it is needed, and gives what it takes from the viewport.</summary>
    float Fit(Scrollbar? bar, ScrollbarVisibility visibility, float spacing, int axis)
    {
        if (bar == null || visibility == ScrollbarVisibility.Permanent)
            return 0;
        bar.Object.Active = ContentBounds.Size[axis] > ViewRect.Size[axis] + 0.01f;
        return bar.Object.Active && visibility == ScrollbarVisibility.AutoHideAndExpandViewport
            ? bar.Rect.Size[1 - axis] + spacing
            : 0;
    }
}
