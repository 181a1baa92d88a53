/*
 * Walks a canvas's object tree, parents before children, and gathers the meshes of its graphics in
 * pictures. Paint empties the pictures of the canvases whose root is this one, then Visit carries
 * the fade, the clip and the target picture down the tree. Behaviours count in list order, so a
 * mask or an inner canvas affects only the graphics after it on its object, and the children. Add
 * places, fades and stores each mesh that can be seen.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Collects the meshes of all graphics of a canvas into one picture, in the order of the tree.</summary>
static class CanvasPainter
{
    /// <summary>
    /// Passed by value, so what one object changes reaches its later behaviours and its children,
    /// but not its siblings. Clip is an index into the picture's Clips, where 0 means unclipped;
    /// Limit is the box that the masks leave visible.
    /// </summary>
    readonly record struct Context(CanvasPicture Picture, float Alpha, int Clip, Rect Limit);

    const float LargeArea = 25_000;

    static readonly Rect Everywhere = new(new Vector2(-1e6f), new Vector2(2e6f));

    public static void Paint(Canvas canvas)
    {
        // Inner canvases that the walk doesn't reach, since a parent is hidden, are emptied too.
        for (var i = 0; i < canvas.UI.Canvases.Count; i++)
            if (canvas.UI.Canvases[i].Root == canvas)
                canvas.UI.Canvases[i].Picture.Begin();
        Visit(canvas.Object, new Context(canvas.Picture, 1, 0, Everywhere), canvas);
    }

    static void Visit(SceneObject obj, Context context, Canvas root)
    {
        if (!obj.Active || obj.Get<RectTransform>() is not { } rect)
            return;
        // The group counts before the graphics of its own object, whichever of them was added first.
        if (obj.Get<CanvasGroup>() is { IsRunning: true } group)
            context = context with { Alpha = group.IgnoresParents ? group.Alpha : context.Alpha * group.Alpha };
        var behaviours = obj.Behaviours;
        for (var i = 0; i < behaviours.Count; i++)
        {
            if (!behaviours[i].IsRunning)
                continue;
            switch (behaviours[i])
            {
                case Graphic graphic:
                    Add(graphic, rect, context, root.UI);
                    break;
                case Mask mask:
                    context = Limit(mask, rect, context);
                    break;
                case Canvas { OverridesSorting: true } apart when apart != root:
                    // An inner canvas with its own sorting fills its own picture and drops the
                    // outer masks, but keeps the fade.
                    context = new Context(apart.Picture, context.Alpha, 0, Everywhere);
                    break;
            }
        }
        // This also hides groups below that have IgnoresParents, since they are not visited.
        if (context.Alpha <= 0)
            return;
        for (var i = 0; i < obj.Children.Count; i++)
            Visit(obj.Children[i], context, root);
    }

    static Context Limit(Mask mask, RectTransform rect, Context context)
    {
        var area = Bounds(rect.Rect.Shrink(mask.Padding), rect.Matrix);
        var limit = area.Within(context.Limit);
        var clips = context.Picture.Clips;
        // If the outer limit cuts nothing off, the new clip stands alone with 0; otherwise it
        // refers to the outer clip, so that both apply.
        var isWhole = Vector2.Distance(limit.Size, area.Size) < 0.01f;
        var radius = mask.Radius * rect.TotalScale.X;
        if (clips.Count < CanvasPicture.MaxClips)
            clips.Add(new FlatClip(area.Min, area.Max, radius, mask.Softness, isWhole ? 0 : context.Clip));
        else
            Hosting.Log.Once(
                Hosting.LogLevel.Warning,
                $"More than {CanvasPicture.MaxClips} masks on one canvas; {rect.Object} has none."
            );
        return context with { Clip = clips.Count - 1, Limit = limit };
    }

    static void Add(Graphic graphic, RectTransform rect, Context context, UserInterface ui)
    {
        var mesh = graphic.Mesh(rect, ui);
        if (mesh.Count == 0)
            return;
        var matrix = rect.Matrix;
        // 256 is fully opaque, so 0.5 gives 128; less than 1/256 becomes 0, and the mesh is
        // skipped.
        var alpha = (uint)(Math.Clamp(context.Alpha, 0, 1) * 256);
        if (
            alpha == 0
            || context.Clip > 0 && context.Limit.Within(Bounds(mesh.Bounds, matrix)).Size is { X: <= 0 } or { Y: <= 0 }
        )
            return;
        var source = mesh.Vertices;
        var needs = mesh.Needs | (context.Clip > 0 ? FlatNeeds.Clips : 0);
        // The area is measured before the matrix, so scaling an object doesn't change the choice:
        // 200 by 130 is large, 200 by 125 is not.
        var isLarge = mesh.Bounds.Size.X * mesh.Bounds.Size.Y > LargeArea && (needs & FlatNeeds.Letters) == 0;
        var target = context.Picture.Add(mesh.Count, mesh.Texture, graphic.AddsLight, graphic.Material, needs, isLarge);
        for (var i = 0; i < source.Length; i++)
        {
            ref var vertex = ref target[i];
            vertex = source[i];
            // Materials get each vertex's position within the whole rectangle.
            if (graphic.Material != null && vertex.Half.X > 1e5f)
                vertex.Inside = (vertex.Position - rect.Rect.Center) * 2 / rect.Size;
            // Comes after Inside, which is worked out from the untransformed position.
            vertex.Position = Vector2.Transform(vertex.Position, matrix);
            vertex.Clip = context.Clip;
            if (alpha == 256)
                continue;
            vertex.Color = Fade(vertex.Color, alpha);
            vertex.BorderColor = Fade(vertex.BorderColor, alpha);
        }
    }

    /// <summary>
    /// Scales only the top byte: 255 at alpha 128 becomes 255 * 128 &gt;&gt; 8 = 127.
    /// </summary>
    static uint Fade(uint color, uint alpha) => color & 0xffffff | (color >> 24) * alpha >> 8 << 24;

    internal static Rect Bounds(Rect rect, in Matrix3x2 matrix)
    {
        // Gives the upright box around the transformed rectangle. The absolute values add up both
        // sides' reach on each axis: 100 by 20, turned by 90 degrees, becomes 20 by 100.
        var center = Vector2.Transform(rect.Center, matrix);
        var half = rect.Size / 2;
        var reach = new Vector2(
            MathF.Abs(matrix.M11) * half.X + MathF.Abs(matrix.M21) * half.Y,
            MathF.Abs(matrix.M12) * half.X + MathF.Abs(matrix.M22) * half.Y
        );
        return new Rect(center - reach, reach * 2);
    }
}
