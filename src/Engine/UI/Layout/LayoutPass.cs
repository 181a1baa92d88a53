using Engine.Scenes;

namespace Engine.UI;

/// <summary>Tells how large something wants to be along an axis: 0 across, 1 up. A negative value has no say.</summary>
public interface ILayoutElement
{
    int Priority => 0;

    /// <summary>Called before the values are read; children know theirs already.</summary>
    void Measure(int axis) { }
    float Min(int axis);
    float Preferred(int axis);
    float Flexible(int axis) => -1;
}

/// <summary>Gives itself or its children sizes and places along an axis.</summary>
public interface ILayoutController
{
    void Arrange(int axis);
}

/// <summary>Sizes come up the tree, places go down; first across, then up, so that texts know their width before they tell
/// their height.</summary>
public static class LayoutPass
{
    /// <summary>What the rectangle wants has changed: whoever arranges it does so before the next picture.</summary>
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

    /// <summary>Lays out a rectangle and all below it now; sizes hold on return.</summary>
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
        // What sets its own size comes before what fills that.
        for (var own = 0; own < 2; own++)
        for (var i = 0; i < obj.Behaviours.Count; i++)
            if (
                obj.Behaviours[i] is ILayoutController controller
                && obj.Behaviours[i].IsRunning
                && controller is LayoutGroup == (own == 1)
            )
                controller.Arrange(axis);
        for (var i = 0; i < obj.Children.Count; i++)
            Arrange(obj.Children[i], axis);
    }

    public static float Min(RectTransform rect, int axis) => Of(rect, axis, 0);

    public static float Preferred(RectTransform rect, int axis) => MathF.Max(Of(rect, axis, 0), Of(rect, axis, 1));

    public static float Flexible(RectTransform rect, int axis) => Of(rect, axis, 2);

    /// <summary>The highest priority that has a say wins; of equals the largest.</summary>
    static float Of(RectTransform rect, int axis, int what)
    {
        var (best, priority) = (0f, int.MinValue);
        var behaviours = rect.Object.Behaviours;
        for (var i = 0; i < behaviours.Count; i++)
        {
            if (behaviours[i] is not ILayoutElement element || !behaviours[i].IsRunning || element.Priority < priority)
                continue;
            var value = what switch
            {
                0 => element.Min(axis),
                1 => element.Preferred(axis),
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
