using System.Numerics;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Finds what a pointer hits on the canvas of its object. A canvas without a raycaster uses
/// <see cref="Collect"/>. Subclasses may leave hits out.</summary>
public class Raycaster : SceneBehaviour
{
    /// <summary>Appends what lies under the pointer, topmost first. Called once per frame and pointer.</summary>
    public virtual void Raycast(PointerData pointer, List<PointerHit> hits) =>
        Collect(Object.Get<Canvas>()!, pointer.Position, hits);

    public static void Collect(Canvas canvas, Vector2 screen, List<PointerHit> hits)
    {
        if (canvas.Root.FromScreen(screen, out var point))
            Visit(canvas.Object, canvas, point, hits);
    }

    static void Visit(SceneObject obj, Canvas canvas, Vector2 point, List<PointerHit> hits)
    {
        if (!obj.Active || obj.Get<RectTransform>() is not { } rect)
            return;
        Graphic? own = null;
        for (var i = 0; i < obj.Behaviours.Count; i++)
        {
            var behaviour = obj.Behaviours[i];
            if (!behaviour.IsRunning)
                continue;
            if (behaviour is CanvasGroup { BlocksPointer: false })
                return;
            if (behaviour is Mask && !Contains(rect, point, default, out _))
                return;
            if (behaviour is Canvas { OverridesSorting: true } apart && apart != canvas)
                return;
            if (behaviour is Graphic { CatchesPointer: true } graphic)
                own = graphic;
        }
        // What is drawn last lies on top, so children are searched backwards, and before their parent.
        for (var i = obj.Children.Count - 1; i >= 0; i--)
            Visit(obj.Children[i], canvas, point, hits);
        if (
            own != null
            && Contains(rect, point, own.HitPadding, out var local)
            && (own.HitPadding != default || own.Hits(local))
        )
            hits.Add(new PointerHit(obj, own, canvas, local));
    }

    static bool Contains(RectTransform rect, Vector2 point, Vector4 padding, out Vector2 local)
    {
        local = default;
        if (!Matrix3x2.Invert(rect.Matrix, out var inverse))
            return false;
        local = Vector2.Transform(point, inverse);
        return rect.Rect.Shrink(padding).Contains(local);
    }
}
