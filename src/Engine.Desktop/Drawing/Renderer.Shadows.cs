using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

public sealed unsafe partial class Renderer
{
    const int ShadowSize = 2048;

    uint shadowMap, shadowFrame;
    Matrix4x4 shadowMatrix;

    void PrepareShadows()
    {
        shadowMap = Surface.NewTexture(Gl.Depth24, Gl.DepthComponent, Gl.UnsignedInt, ShadowSize, ShadowSize, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.CompareMode, Gl.CompareToTexture);
        Gl.TexParameteri(Gl.Texture2D, Gl.CompareFunction, (int)Gl.LessOrEqual);
        shadowFrame = Surface.NewFrame(0, shadowMap);
    }

    /// <summary>Depth as the sun sees it, around what the camera looks at.</summary>
    void DrawShadows(RenderScene scene, StaticBatches batches, Camera camera)
    {
        var sun = scene.Sun;
        if (!sun.CastsShadows) return;
        var reach = sun.ShadowDistance;
        var way = Vector3.Normalize(sun.Direction);
        var side = Vector3.Normalize(Vector3.Cross(MathF.Abs(way.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY, way));
        var up = Vector3.Cross(way, side);

        // The middle moves in whole texels, or edges would crawl with the camera.
        var radius = reach * 0.62f;
        var middle = camera.Position + camera.Forward * (reach * 0.5f);
        var texel = radius * 2 / ShadowSize;
        var (x, y) = (MathF.Round(Vector3.Dot(middle, side) / texel) * texel, MathF.Round(Vector3.Dot(middle, up) / texel) * texel);
        var (near, far) = (Vector3.Dot(middle, way) - 90, Vector3.Dot(middle, way) + 60);
        var (w, d) = (1 / radius, 2 / (far - near));
        var matrix = new Matrix4x4(
            side.X * w, up.X * w, way.X * d, 0,
            side.Y * w, up.Y * w, way.Y * d, 0,
            side.Z * w, up.Z * w, way.Z * d, 0,
            -x * w, -y * w, -near * d - 1, 1);
        shadowMatrix = matrix * new Matrix4x4(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1);

        Gl.BindFramebuffer(Gl.Framebuffer, shadowFrame);
        Gl.Viewport(0, 0, ShadowSize, ShadowSize);
        Gl.Enable(Gl.DepthTest);
        Gl.DepthMask(1);
        Gl.Clear(Gl.DepthBit);
        // The rim stays clear: what lies beyond the map is lit.
        Gl.Enable(Gl.ScissorTest);
        Gl.Scissor(2, 2, ShadowSize - 4, ShadowSize - 4);
        Gl.Enable(Gl.PolygonOffsetFill);
        Gl.PolygonOffset(1.5f, 2);
        Gl.Enable(Gl.DepthClamp);
        var view = new View(matrix);
        Program(ShaderKind.Toy, Variant.Static | Variant.Shadow).Use().Set("_ViewProjection", matrix);
        foreach (var batch in batches.Batches)
            if (batch.Shadow != null && view.Sees(batch.Bounds)) Count(batch.Shadow, 1);
        DrawInstances(view, Variant.Shadow, scene, 0);
        Gl.Disable(Gl.ScissorTest);
        Gl.Disable(Gl.DepthClamp);
        Gl.Disable(Gl.PolygonOffsetFill);
    }
}
