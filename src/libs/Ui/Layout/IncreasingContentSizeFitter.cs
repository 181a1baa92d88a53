namespace Kestro.UI.Base;

/// <summary>Makes its object as large as its content requires but never smaller again, so that a changing counter in it
/// does not make the size flicker.</summary>
public sealed class IncreasingContentSizeFitter : SceneBehaviour, ILayoutController
{
    Vector2 _size;

    public FitMode Width { get; set; }
    public FitMode Height { get; set; }

    /// <summary>Allows the object to shrink at the next layout.</summary>
    public void Clear()
    {
        _size = Vector2.Zero;
        LayoutPass.Request(Object.GetOrAdd<RectTransform>());
    }

    public void Arrange(int axis)
    {
        var mode = axis == 0 ? Width : Height;
        if (mode == FitMode.Free)
            return;
        var rect = Object.GetOrAdd<RectTransform>();
        var wanted = mode == FitMode.Min ? LayoutPass.Min(rect, axis) : LayoutPass.Preferred(rect, axis);
        if (wanted > _size[axis])
            rect.SetSize(axis, _size[axis] = wanted);
    }
}
