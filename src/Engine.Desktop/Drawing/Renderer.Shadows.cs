using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

public sealed unsafe partial class Renderer
{
    const int ShadowTiles = 16;

    /// <summary>Number of frames over which the map of what stands still is drawn anew when the area moves on.</summary>
    const int FramesForStill = 6;

    /// <summary>Tiles of the shadow map in which moving objects cast a shadow in the last frame.</summary>
    readonly bool[] shaded = new bool[ShadowTiles * ShadowTiles];
    uint shadowMap,
        shadowFrame,
        stillMap,
        stillFrame,
        nextMap,
        nextFrame;
    int shadowSize;
    (StaticPart[]? parts, Matrix4x4 matrix) still;
    Matrix4x4 shadowMatrix,
        nextMatrix;

    /// <summary>Meshes that the next map of what stands still has yet to show. Without any, no map is being
    /// drawn.</summary>
    readonly Queue<GpuMesh> missing = [];
    int drawnPerFrame;

    /// <summary>What the cameras show on which the sun's shadows fall.</summary>
    readonly List<Frustum> shadowed = [];

    int ShadowTile => shadowSize / ShadowTiles;

    void PrepareShadows()
    {
        if (shadowMap != 0 && shadowSize == Settings.Level.ShadowSize)
            return;
        FreeShadows();
        shadowSize = Settings.Level.ShadowSize;
        nextFrame = Surface.NewFrame(0, nextMap = NewShadowMap());
        stillFrame = Surface.NewFrame(0, stillMap = NewShadowMap());
        shadowFrame = Surface.NewFrame(0, shadowMap = NewShadowMap());
    }

    /// <summary>Frees the shadow maps, which take tens of megabytes. They are made again when a camera needs them: the
    /// menus have no shadows.</summary>
    void FreeShadows()
    {
        still = default;
        missing.Clear();
        Gl.Delete(Gl.DeleteFramebuffers, ref nextFrame);
        Gl.Delete(Gl.DeleteFramebuffers, ref stillFrame);
        Gl.Delete(Gl.DeleteFramebuffers, ref shadowFrame);
        Gl.Delete(Gl.DeleteTextures, ref nextMap);
        Gl.Delete(Gl.DeleteTextures, ref stillMap);
        Gl.Delete(Gl.DeleteTextures, ref shadowMap);
    }

    /// <summary>Half the width of what the shadow map shows, in metres.</summary>
    static float ShadowRadius(Sun sun) => sun.ShadowDistance * 0.62f;

    uint NewShadowMap()
    {
        var map = Surface.NewTexture(Gl.Depth16, Gl.DepthComponent, Gl.UnsignedInt, shadowSize, shadowSize, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.CompareMode, Gl.CompareToTexture);
        Gl.TexParameteri(Gl.Texture2D, Gl.CompareFunction, (int)Gl.LessOrEqual);
        return map;
    }

    /// <summary>Finds out where shadows are shown at all. Portraits have none.</summary>
    void FindShadowed(RenderScene scene, Vector2 shown)
    {
        shadowed.Clear();
        foreach (var camera in cameras)
            if (camera.Layers != 0 && (camera.Sun ?? scene.Sun).CastsShadows)
                shadowed.Add(new Frustum(View.MatrixOf(camera, camera.Target?.Size ?? shown)));
    }

    /// <summary>Returns whether the shadow of an object may fall on anything that a camera shows. Behind the loading
    /// screen all are drawn, so that the driver is prepared for them.</summary>
    bool ShowsShadowOf(Vector3 center, float radius, Sun sun)
    {
        if (isWorldHidden)
            return true;
        // Surfaces read the map a little beside themselves, and blend neighbouring pixels.
        var reach = radius + 0.06f + shadowTexel * 2;
        foreach (ref readonly var view in CollectionsMarshal.AsSpan(shadowed))
            if (view.SeesOnItsWay(center, reach, sun.Direction))
                return true;
        return false;
    }

    /// <summary>Draws the shadow map: the depth that the sun sees, around the area that the camera shows. Objects that
    /// stand still have a map of their own, which is drawn only when the area moves on. In each frame its tiles replace
    /// those with old shadows of moving objects, whose new shadows are then drawn on top.</summary>
    void DrawShadows(RenderScene scene, StaticBatches batches, Camera camera)
    {
        var sun = scene.Sun;
        if (!sun.CastsShadows || shadowed.Count == 0)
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
        Gl.Viewport(0, 0, shadowSize, shadowSize);
        // The rim of the map stays empty, so that everything beyond the map is lit.
        Gl.Scissor(2, 2, shadowSize - 4, shadowSize - 4);
        Gl.Enable(Gl.DepthTest);
        Gl.DepthMask(1);
        Gl.Enable(Gl.PolygonOffsetFill);
        Gl.PolygonOffset(1.5f, 2);
        Gl.Enable(Gl.DepthClamp);
        DrawStill(batches, matrix);
        shadowMatrix = still.matrix * new Matrix4x4(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1);
        var view = new View(still.matrix);
        PutBackStill();
        Gl.Enable(Gl.ScissorTest);
        DrawInstances(view, Passes.Shadows, scene, 0);
        Gl.Disable(Gl.ScissorTest);
        Gl.Disable(Gl.DepthClamp);
        Gl.Disable(Gl.PolygonOffsetFill);
        for (var i = 0; i < itemCount; i++)
            if (items[i].Shadow != null)
                Shade(Vector3.Transform(items[i].Center, shadowMatrix), items[i].Radius * w / 2);

        float Step(Vector3 axis) => MathF.Round(Vector3.Dot(middle, axis) / tile) * tile;
    }

    /// <summary>Draws the map of what stands still, if the area has changed. While somebody plays, the area follows them
    /// in small steps. The next map is then drawn over several frames, and the last one is used until it is done, so
    /// that no frame takes longer than the others. A run that draws only a few frames has no time for that.</summary>
    void DrawStill(StaticBatches batches, in Matrix4x4 wanted)
    {
        var isSmallStep = IsLive && still.parts == batches.Parts && IsSmallStep(still.matrix, wanted);
        if (!isSmallStep)
            missing.Clear();
        if (missing.Count == 0)
        {
            if (still == (batches.Parts, wanted))
                return;
            BeginNextStill(batches, wanted);
        }

        Gl.BindFramebuffer(Gl.Framebuffer, nextFrame);
        Gl.Enable(Gl.ScissorTest);
        Program(ShaderKind.Toy, Variant.Static | Variant.Shadow).Use().Set("_ViewProjection", nextMatrix);
        var drawn = 0;
        while ((!isSmallStep || drawn < drawnPerFrame) && missing.TryDequeue(out var mesh))
        {
            Draw(mesh, 1, ref cost.Shadows);
            drawn += mesh.VertexCount;
        }
        Gl.Disable(Gl.ScissorTest);
        if (missing.Count > 0)
            return;
        still = (batches.Parts, nextMatrix);
        (stillMap, nextMap) = (nextMap, stillMap);
        (stillFrame, nextFrame) = (nextFrame, stillFrame);
        Array.Fill(shaded, true);
    }

    void BeginNextStill(StaticBatches batches, in Matrix4x4 matrix)
    {
        nextMatrix = matrix;
        var view = new View(matrix);
        var vertices = 0;
        foreach (var batch in batches.Batches)
        {
            if (batch.Shadow == null || !view.Sees(batch))
                continue;
            missing.Enqueue(batch.Shadow);
            vertices += batch.Shadow.VertexCount;
        }
        drawnPerFrame = vertices / FramesForStill + 1;
        Gl.BindFramebuffer(Gl.Framebuffer, nextFrame);
        Gl.Clear(Gl.DepthBit);
    }

    /// <summary>Returns whether the area has moved by no more than two tiles, and the sun not at all.</summary>
    static bool IsSmallStep(in Matrix4x4 last, in Matrix4x4 next)
    {
        var moved = next.Translation - last.Translation;
        return last with { Translation = default } == next with { Translation = default }
            && MathF.Max(MathF.Abs(moved.X), MathF.Abs(moved.Y)) < 2.5f * 2 / ShadowTiles;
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
