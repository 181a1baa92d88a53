using System.Numerics;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Sets how large its object wants to be, instead of what its graphics report. Negative values set
/// nothing.</summary>
public class LayoutElement : SceneBehaviour, ILayoutElement
{
    Vector2 min = new(-1),
        preferred = new(-1),
        flexible = new(-1);
    bool ignoresLayout;

    public Vector2 MinSize
    {
        get => min;
        set => Change(ref min, value);
    }
    public Vector2 PreferredSize
    {
        get => preferred;
        set => Change(ref preferred, value);
    }
    public Vector2 FlexibleSize
    {
        get => flexible;
        set => Change(ref flexible, value);
    }
    public bool IgnoresLayout
    {
        get => ignoresLayout;
        set => Change(ref ignoresLayout, value);
    }
    public int Priority { get; set; } = 1;

    public float Min(int axis) => min[axis];

    public float Preferred(int axis) => preferred[axis];

    public float Flexible(int axis) => flexible[axis];

    void Change<T>(ref T field, T value)
    {
        field = value;
        if (IsRunning && Object.Get<RectTransform>() is { } rect)
            LayoutPass.Request(rect);
    }
}

public enum FitMode
{
    Free,
    Min,
    Preferred,
}

/// <summary>Makes its object as large as the content needs or prefers.</summary>
public sealed class SizeFitter : SceneBehaviour, ILayoutController
{
    FitMode width,
        height;

    public FitMode Width
    {
        get => width;
        set => Change(ref width, value);
    }
    public FitMode Height
    {
        get => height;
        set => Change(ref height, value);
    }

    void Change(ref FitMode field, FitMode value)
    {
        field = value;
        Request();
    }

    void Request()
    {
        if (Object != null && IsRunning && Object.Get<RectTransform>() is { } rect)
            LayoutPass.Request(rect);
    }

    protected internal override void OnEnabled() => Request();

    public void Arrange(int axis)
    {
        var mode = axis == 0 ? width : height;
        if (mode == FitMode.Free || Object.Get<RectTransform>() is not { } rect)
            return;
        rect.SetSize(axis, mode == FitMode.Min ? LayoutPass.Min(rect, axis) : LayoutPass.Preferred(rect, axis));
    }
}
