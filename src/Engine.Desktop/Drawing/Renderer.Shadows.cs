using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

public sealed unsafe partial class Renderer
{
    const int ShadowTiles = 16;

    /// <summary>Tiles of the shadow map in which moving objects cast a shadow in the last frame.</summary>
    readonly bool[] shaded = new bool[ShadowTiles * ShadowTiles];
    uint shadowMap,
        shadowFrame,
        stillMap,
        stillFrame;
    int shadowSize;
    (StaticPart[]? parts, Matrix4x4 matrix) still;
    Matrix4x4 shadowMatrix;

    int ShadowTile => shadowSize / ShadowTiles;

    void PrepareShadows()
    {
        if (shadowSize == Settings.Level.ShadowSize)
            return;
        shadowSize = Settings.Level.ShadowSize;
        still = default;
        Gl.Delete(Gl.DeleteFramebuffers, ref stillFrame);
        Gl.Delete(Gl.DeleteFramebuffers, ref shadowFrame);
        Gl.Delete(Gl.DeleteTextures, ref stillMap);
        Gl.Delete(Gl.DeleteTextures, ref shadowMap);
        stillFrame = Surface.NewFrame(0, stillMap = NewShadowMap());
        shadowFrame = Surface.NewFrame(0, shadowMap = NewShadowMap());
    }

    /// <summary>Half the width of what the shadow map shows, in metres.</summary>
    static float ShadowRadius(Sun sun) => sun.ShadowDistance * 0.62f;

    uint NewShadowMap()
    {
        var map = Surface.NewTexture(Gl.Depth24, Gl.DepthComponent, Gl.UnsignedInt, shadowSize, shadowSize, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.CompareMode, Gl.CompareToTexture);
        Gl.TexParameteri(Gl.Texture2D, Gl.CompareFunction, (int)Gl.LessOrEqual);
        return map;
    }

    /// <summary>Draws the shadow map: the depth that the sun sees, around the area that the camera shows. Objects that
    /// stand still have a map of their own, which is drawn only when the area changes. In each frame its tiles replace
    /// those with old shadows of moving objects, whose new shadows are then drawn on top.</summary>
    void DrawShadows(RenderScene scene, StaticBatches batches, Camera camera)
    {
        var sun = scene.Sun;
        if (!sun.CastsShadows)
            return;
        PrepareShadows();
        var way = Vector3.Normalize(sun.Direction);
        var side = Vector3.Normalize(Vector3.Cross(MathF.Abs(way.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY, way));
        var up = Vector3.Cross(way, side);

        // The centre moves in whole tiles, so that the edges of shadows don't crawl with the camera, and the map can be
        // kept for a while.
        var radius = ShadowRadius(sun);
        var tile = radius * 2 / ShadowTiles;
        var middle = camera.Position + camera.Forward * (sun.ShadowDistance * 0.5f);
        var x = Step(side);
        var y = Step(up);
        var z = Step(way);
        var (near, far) = (z - 90, z + 60);
        var (w, d) = (1 / radius, 2 / (far - near));
        var matrix = new Matrix4x4(
            side.X * w,
            up.X * w,
            way.X * d,
            0,
            side.Y * w,
            up.Y * w,
            way.Y * d,
            0,
            side.Z * w,
            up.Z * w,
            way.Z * d,
            0,
            -x * w,
            -y * w,
            -near * d - 1,
            1
        );
        shadowMatrix = matrix * new Matrix4x4(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1);
        var view = new View(matrix);

        Gl.Viewport(0, 0, shadowSize, shadowSize);
        // The rim of the map stays empty, so that everything beyond the map is lit.
        Gl.Scissor(2, 2, shadowSize - 4, shadowSize - 4);
        Gl.Enable(Gl.DepthTest);
        Gl.DepthMask(1);
        Gl.Enable(Gl.PolygonOffsetFill);
        Gl.PolygonOffset(1.5f, 2);
        Gl.Enable(Gl.DepthClamp);
        if (still != (batches.Parts, matrix))
        {
            still = (batches.Parts, matrix);
            Gl.BindFramebuffer(Gl.Framebuffer, stillFrame);
            Gl.Clear(Gl.DepthBit);
            Gl.Enable(Gl.ScissorTest);
            Program(ShaderKind.Toy, Variant.Static | Variant.Shadow).Use().Set("_ViewProjection", matrix);
            foreach (var batch in batches.Batches)
                if (batch.Shadow != null && view.Sees(batch.Bounds))
                    Draw(batch.Shadow, 1, ref cost.Shadows);
            Gl.Disable(Gl.ScissorTest);
            Array.Fill(shaded, true);
        }
        PutBackStill();
        Gl.Enable(Gl.ScissorTest);
        DrawInstances(view, Variant.Shadow, scene, 0);
        Gl.Disable(Gl.ScissorTest);
        Gl.Disable(Gl.DepthClamp);
        Gl.Disable(Gl.PolygonOffsetFill);
        for (var i = 0; i < itemCount; i++)
            if (items[i].CastsShadow)
                Shade(Vector3.Transform(items[i].Center, shadowMatrix), items[i].Radius * w / 2);

        float Step(Vector3 axis) => MathF.Round(Vector3.Dot(middle, axis) / tile) * tile;
    }

    void PutBackStill()
    {
        Gl.BindFramebuffer(Gl.ReadFramebuffer, stillFrame);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, shadowFrame);
        for (var row = 0; row < ShadowTiles; row++)
        for (var from = 0; from < ShadowTiles; from++)
        {
            var to = from;
            while (to < ShadowTiles && shaded[row * ShadowTiles + to])
                to++;
            if (to == from)
                continue;
            var left = from * ShadowTile;
            var right = to * ShadowTile;
            var low = row * ShadowTile;
            var high = row * ShadowTile + ShadowTile;
            Gl.BlitFramebuffer(left, low, right, high, left, low, right, high, Gl.DepthBit, Gl.Nearest);
            from = to;
        }
        Array.Clear(shaded);
        Gl.BindFramebuffer(Gl.Framebuffer, shadowFrame);
    }

    void Shade(Vector3 center, float radius)
    {
        if (center.X + radius < 0 || center.X - radius > 1)
            return;
        var left = Tile(center.X - radius);
        var right = Tile(center.X + radius);
        var low = Tile(center.Y - radius);
        var high = Tile(center.Y + radius);
        for (var row = low; row <= high; row++)
            shaded.AsSpan(row * ShadowTiles + left, right - left + 1).Fill(true);

        static int Tile(float place) => Math.Clamp((int)(place * ShadowTiles), 0, ShadowTiles - 1);
    }
}
