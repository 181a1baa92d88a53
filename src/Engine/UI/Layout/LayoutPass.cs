using Engine.Scenes;

namespace Engine.UI;

/// <summary>Tells how large something wants to be along an axis: 0 is the width, 1 the height. Negative values say
/// nothing.</summary>
public interface ILayoutElement
{
    int Priority => 0;

    /// <summary>Called before the values are read, and after the children were measured.</summary>
    void Measure(int axis) { }
    float Min(int axis);
    float Preferred(int axis);
    float Flexible(int axis) => -1;
}

/// <summary>Sets the size of its own object, or the sizes and positions of its children, along an axis.</summary>
public interface ILayoutController
{
    void Arrange(int axis);
}

/// <summary>Lays out a tree of rectangles. Wanted sizes are collected upwards, then positions are given downwards. All
/// widths are set before heights, because the height of a text depends on its width.</summary>
public static class LayoutPass
{
    /// <summary>Has a rectangle laid out before the next picture, because the size that it wants has changed.</summary>
    public static void Request(RectTransform rect)
    {
        if (rect.Canvas is not { } canvas)
            return;
        var top = Arranges(rect.Object) ? rect : null;
        for (var above = rect.Parent; above != null && Arranges(above.Object); above = above.Parent)
            top = above;
        if (top != null)
            canvas.RequestLayout(top);
    }

    static bool Arranges(SceneObject obj)
    {
        for (var i = 0; i < obj.Behaviours.Count; i++)
            if (obj.Behaviours[i] is ILayoutController && obj.Behaviours[i].Enabled)
                return true;
        return false;
    }

    /// <summary>Lays out a rectangle and all below it now, so that the sizes can be read on return.</summary>
    public static void Rebuild(RectTransform rect)
    {
        for (var axis = 0; axis < 2; axis++)
        {
            Measure(rect.Object, axis);
            Arrange(rect.Object, axis);
        }
    }

    static void Measure(SceneObject obj, int axis)
    {
        if (!obj.Active)
            return;
        for (var i = 0; i < obj.Children.Count; i++)
            Measure(obj.Children[i], axis);
        for (var i = 0; i < obj.Behaviours.Count; i++)
            if (obj.Behaviours[i] is ILayoutElement element && obj.Behaviours[i].IsRunning)
                element.Measure(axis);
    }

    static void Arrange(SceneObject obj, int axis)
    {
        if (!obj.Active)
            return;
        // First the controllers that set the object's own size, then the groups that fill it with children.
        for (var pass = 0; pass < 2; pass++)
        for (var i = 0; i < obj.Behaviours.Count; i++)
            if (
                obj.Behaviours[i] is ILayoutController controller
                && obj.Behaviours[i].IsRunning
                && controller is LayoutGroup == (pass == 1)
            )
                controller.Arrange(axis);
        for (var i = 0; i < obj.Children.Count; i++)
            Arrange(obj.Children[i], axis);
    }

    enum SizeKind
    {
        Min,
        Preferred,
        Flexible,
    }

    public static float Min(RectTransform rect, int axis) => SizeOf(rect, axis, SizeKind.Min);

    public static float Preferred(RectTransform rect, int axis) =>
        MathF.Max(SizeOf(rect, axis, SizeKind.Min), SizeOf(rect, axis, SizeKind.Preferred));

    public static float Flexible(RectTransform rect, int axis) => SizeOf(rect, axis, SizeKind.Flexible);

    /// <summary>The size that the element with the highest priority wants; among equal priorities, the
    /// largest.</summary>
    static float SizeOf(RectTransform rect, int axis, SizeKind kind)
    {
        var best = 0f;
        var priority = int.MinValue;
        var behaviours = rect.Object.Behaviours;
        for (var i = 0; i < behaviours.Count; i++)
        {
            if (behaviours[i] is not ILayoutElement element || !behaviours[i].IsRunning || element.Priority < priority)
                continue;
            var value = kind switch
            {
                SizeKind.Min => element.Min(axis),
                SizeKind.Preferred => element.Preferred(axis),
                _ => element.Flexible(axis),
            };
            if (value < 0)
                continue;
            best = element.Priority > priority ? value : MathF.Max(best, value);
            priority = element.Priority;
        }
        return best;
    }
}
