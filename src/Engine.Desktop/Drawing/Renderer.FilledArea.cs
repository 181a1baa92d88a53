using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

public sealed unsafe partial class Renderer
{
    /// <summary>Pixels by which outlines and smooth edges may reach beyond an object.</summary>
    const int Rim = 6;

    readonly PoseBounds poses = new();

    /// <summary>Returns the part of a surface that a camera may draw anything into. The hero of the menus fills little of
    /// their texture, and without a graphics card each pixel that is cleared, smoothed and shown takes time.</summary>
    PixelArea FilledArea(RenderScene scene, StaticBatches batches, Camera camera, View view)
    {
        var whole = view.Surface.Whole;
        var isEmptyElsewhere =
            camera is { Target.IsDrawnOnce: false, IsOverlay: false }
            && camera.Background == default(Color)
            && camera.Viewport == new Vector4(0, 0, 1, 1);
        if (!isEmptyElsewhere || scene.Debug.Lines.Count > 0 || canvases.HasInWorld(scene, camera))
            return whole;

        Bounds? filled = null;
        for (var i = 0; i < itemCount; i++)
            if (IsOn(items[i].Layer) && view.Sees(items[i].Center, items[i].Radius))
                Add(poses.Of(order[i].instance));
        foreach (var batch in batches.Batches)
            if (IsOn(batch.Layer) && view.Sees(batch))
                Add(batch.Bounds);
        foreach (var trail in scene.Trails)
            if (trail.Visible && IsOn(trail.Layer))
                for (var i = 0; i < trail.Count; i++)
                    AddBall(trail[i].Position, trail.Width);
        foreach (var cloud in scene.Particles)
            if (cloud.Visible && IsOn(cloud.Layer))
                foreach (ref readonly var particle in cloud.Live)
                    AddBall(particle.Position, ReachOf(particle));
        return filled is { } box ? AreaOf(box, view, whole) : default;

        bool IsOn(int layer) => (view.Layers >> layer & 1) != 0;

        void AddBall(Vector3 center, float radius) =>
            Add(new Bounds(center - new Vector3(radius), center + new Vector3(radius)));

        void Add(Bounds box) => filled = filled?.Union(box) ?? box;
    }

    /// <summary>Returns the pixels that a box may cover; all of them if it reaches behind the camera.</summary>
    static PixelArea AreaOf(in Bounds box, View view, PixelArea whole)
    {
        var size = new Vector2(whole.Width, whole.Height);
        var low = size;
        var high = Vector2.Zero;
        for (var corner = 0; corner < 8; corner++)
        {
            var point = new Vector3(
                (corner & 1) == 0 ? box.Min.X : box.Max.X,
                (corner & 2) == 0 ? box.Min.Y : box.Max.Y,
                (corner & 4) == 0 ? box.Min.Z : box.Max.Z
            );
            var seen = Vector4.Transform(new Vector4(point, 1), view.Matrix);
            if (!(seen.W > 0.01f))
                return whole;
            var pixel = (new Vector2(seen.X, seen.Y) / seen.W + Vector2.One) / 2 * size;
            low = Vector2.Min(low, pixel);
            high = Vector2.Max(high, pixel);
        }
        low = Vector2.Clamp(low - new Vector2(Rim), Vector2.Zero, size);
        high = Vector2.Clamp(high + new Vector2(Rim + 1), Vector2.Zero, size);
        return new PixelArea((int)low.X, (int)low.Y, (int)high.X, (int)high.Y);
    }
}
