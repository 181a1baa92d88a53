using Engine.Reactive;

namespace Engine.UI;

/// <summary>Shows which part of some content is seen, and scrolls it. A <see cref="ScrollRect"/> that refers to the bar
/// is kept in step with it.</summary>
public class Scrollbar : Selectable, IDrag
{
    readonly ReactiveEvent<float> changed = new();
    ScrollRect? area;
    float size = 1,
        value;

    public RectTransform Handle { get; set; } = null!;
    public bool IsVertical { get; set; } = true;
    public IObservable<float> Changed => changed;

    /// <summary>The share of the content that is seen.</summary>
    public float Size
    {
        get => size;
        set => Show(value, this.value);
    }

    /// <summary>The scroll position: 0 is left or below, 1 right or above.</summary>
    public float Value
    {
        get => value;
        set
        {
            Show(size, value);
            if (area == null)
                return;
            var position = area.NormalizedPosition;
            position[Axis] = this.value;
            area.NormalizedPosition = position;
        }
    }

    int Axis => IsVertical ? 1 : 0;

    internal void Follow(ScrollRect of, int along)
    {
        area = of;
        IsVertical = along == 1;
        Show(of.View.Size[along] / MathF.Max(1, of.Content.Size[along]), of.NormalizedPosition[along]);
    }

    void Show(float share, float at)
    {
        var before = value;
        size = Math.Clamp(share, 0.08f, 1);
        value = Math.Clamp(at, 0, 1);
        if (!IsRunning)
            return;
        var min = Handle.AnchorMin;
        var max = Handle.AnchorMax;
        min[Axis] = (1 - size) * value;
        max[Axis] = (1 - size) * value + size;
        Handle.AnchorMin = min;
        Handle.AnchorMax = max;
        Handle.Object.Active = size < 1;
        if (value != before)
            changed.Raise(value);
    }

    public void OnDrag(PointerData pointer)
    {
        if (size < 1 && IsInteractable && Rect.ScreenToLocal(pointer.Position, out var point))
            Value = ((point[Axis] - Rect.Rect.Min[Axis]) / Rect.Size[Axis] - size / 2) / (1 - size);
    }

    protected internal override void OnStart() => Show(size, value);
}
