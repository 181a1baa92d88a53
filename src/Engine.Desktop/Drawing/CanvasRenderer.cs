using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>Draws canvases. Their vertices stay in the driver until something on them changes.</summary>
sealed unsafe partial class CanvasRenderer(GpuCache cache)
{
    const int KeepFrames = 600;
    const int DepthUnit = 7;

    sealed class Held
    {
        public uint Array = Gl.Make(Gl.GenVertexArrays),
            Buffer = Gl.Make(Gl.GenBuffers);
        public int Version = -1;
        public long LastUsed;
        public readonly CanvasStillness Stillness = new();
    }

    /// <param name="Screen">Size in pixels of the screen, if the canvases lie on it.</param>
    readonly record struct Context(RenderScene Scene, Matrix4x4 View, float Time, Vector2? Screen);

    readonly Dictionary<(FlatNeeds, string, bool), ShaderProgram> programs = [];
    readonly Dictionary<CanvasPicture, Held> all = [];
    readonly List<CanvasPicture> sorted = [];
    readonly Vector4[] clips = new Vector4[CanvasPicture.MaxClips * 2];
    readonly uint indices = Gl.Make(Gl.GenBuffers);

    /// <summary>Sizes for the shaders that test the depth of the world's picture themselves; null while the driver
    /// tests it.</summary>
    Vector4? hiding;
    int quadsHeld;
    long frame;

    /// <summary>Draws the canvases on the screen, over everything else.</summary>
    /// <param name="size">Size in pixels of what is drawn into.</param>
    public void DrawScreen(
        RenderScene scene,
        Vector2 size,
        float time,
        ref FrameCost cost,
        CanvasPicture? without = null
    )
    {
        var firstBatch = CollectSeen(scene, without);
        if (sorted.Count == 0)
            return;
        Gl.Disable(Gl.DepthTest);
        Draw(scene, Matrix4x4.Identity, time, ref cost, firstBatch, size);
    }

    /// <summary>Collects the canvases on the screen that can be seen. Returns the first batch of the first one that
    /// can.</summary>
    int CollectSeen(RenderScene scene, CanvasPicture? without = null)
    {
        Collect(scene, null);
        if (without != null)
            sorted.Remove(without);
        var (firstPicture, firstBatch) = (scene.DrawsHiddenCanvases ? null : FirstSeen()) ?? default;
        sorted.RemoveRange(0, firstPicture);
        return firstBatch;
    }

    void DropUnused()
    {
        foreach (var (picture, held) in all)
        {
            if (frame - held.LastUsed < KeepFrames)
                continue;
            all.Remove(picture);
            Gl.Delete(Gl.DeleteVertexArrays, ref held.Array);
            Gl.Delete(Gl.DeleteBuffers, ref held.Buffer);
        }
    }

    /// <summary>Returns whether a camera sees any canvas in the world.</summary>
    public bool HasInWorld(RenderScene scene, Camera camera)
    {
        Collect(scene, camera);
        return sorted.Count > 0;
    }

    /// <summary>Draws the canvases in the world that a camera sees, among its other objects.</summary>
    /// <param name="isRehearsal">True to draw also those out of view.</param>
    public void DrawWorld(
        RenderScene scene,
        Camera camera,
        in Matrix4x4 view,
        float time,
        bool isRehearsal,
        ref FrameCost cost
    )
    {
        if (!HasInWorld(scene, camera))
            return;
        Gl.Enable(Gl.DepthTest);
        Gl.DepthMask(0);
        Draw(scene, view, time, ref cost, seen: isRehearsal ? null : new Frustum(view));
        Gl.DepthMask(1);
    }

    /// <summary>Draws the canvases in the world straight into the window. So names stay sharp even if the picture of
    /// the world is smaller than the window. The depth of that picture hides them behind objects.</summary>
    public void DrawWorldSharply(
        RenderScene scene,
        Camera camera,
        in Matrix4x4 view,
        Surface world,
        Vector2 window,
        float time,
        bool isRehearsal,
        ref FrameCost cost
    )
    {
        Collect(scene, camera);
        if (sorted.Count == 0)
            return;
        Gl.Disable(Gl.DepthTest);
        Gl.ActiveTexture(Gl.Texture0 + DepthUnit);
        Gl.BindTexture(Gl.Texture2D, world.Depth);

        // New letters are sent through the active unit.
        Gl.ActiveTexture(Gl.Texture0);
        hiding = new Vector4(window, window.X / world.Width, 0);
        Draw(scene, view, time, ref cost, seen: isRehearsal ? null : new Frustum(view));
        hiding = null;
    }

    void Collect(RenderScene scene, Camera? camera)
    {
        sorted.Clear();
        foreach (var picture in scene.Canvases)
        {
            if (picture.Count == 0 || picture.IsInWorld != (camera != null))
                continue;
            if (
                camera != null && (picture.Camera ?? camera) != camera
                || camera != null && (camera.Layers >> picture.Layer & 1) == 0
            )
                continue;
            var at = sorted.Count;
            while (at > 0 && IsAbove(sorted[at - 1], picture, camera))
                at--;
            sorted.Insert(at, picture);
        }
    }

    /// <summary>Returns whether a canvas is drawn after another. Of two in the world, the nearer one lies above.</summary>
    static bool IsAbove(CanvasPicture picture, CanvasPicture other, Camera? camera)
    {
        if (picture.Order != other.Order || camera == null)
            return picture.Order > other.Order;
        return Vector3.Dot(other.Matrix.Translation - picture.Matrix.Translation, camera.Forward) > 0;
    }

    /// <summary>Returns whether a canvas on the screen hides all of the world, as the loading screen does.</summary>
    public bool HidesWorld(RenderScene scene)
    {
        Collect(scene, null);
        return FirstSeen() != null;
    }

    /// <summary>The picture and the batch in it that hide all that lies below them, such as the backdrop of a menu:
    /// nothing before them needs to be drawn. Null if nothing hides all.</summary>
    (int Picture, int Batch)? FirstSeen()
    {
        for (var picture = sorted.Count - 1; picture >= 0; picture--)
        for (var batch = sorted[picture].Batches.Count - 1; batch >= 0; batch--)
            if (HidesAll(sorted[picture], sorted[picture].Batches[batch]))
                return (picture, batch);
        return null;
    }

    static bool HidesAll(CanvasPicture picture, in CanvasPicture.Batch batch)
    {
        // Patterns only change the colour. Other materials may let something shine through.
        var isPlain = batch is { Needs: FlatNeeds.None, Material: null or { Shader: Shaders.Pattern2D }, Adds: false };
        if (!isPlain)
            return false;
        var corners = picture.Vertices.Slice(batch.First * 4, 4);
        foreach (ref readonly var corner in corners)
            if (corner.Color >> 24 < 255)
                return false;
        const float rim = 0.9995f;
        var low = Vector2.Transform(corners[0].Position, picture.Matrix);
        var high = Vector2.Transform(corners[2].Position, picture.Matrix);
        var isUpright =
            corners[0].Position.X == corners[1].Position.X && corners[0].Position.Y == corners[3].Position.Y;
        return isUpright && low.X <= -rim && low.Y <= -rim && high.X >= rim && high.Y >= rim;
    }

    /// <summary>Returns the pixels that a quad can change when it shows a texture that is mostly empty, such as that of
    /// the menus' hero; null if it may be all of the quad.</summary>
    PixelArea? AreaOf(CanvasPicture picture, in CanvasPicture.Batch batch, Vector2 size)
    {
        if (batch is not { Count: 1, Material: null, Texture: RenderTexture { IsDrawnOnce: false } texture })
            return null;
        var surface = cache[texture].Surface;
        if (surface.Filled == surface.Whole)
            return null;
        var corners = picture.Vertices.Slice(batch.First * 4, 4);
        var (low, high) = (corners[0], corners[2]);
        var isUpright = low.Position.X == corners[1].Position.X && low.Position.Y == corners[3].Position.Y;
        if (!isUpright || low.Uv.X >= high.Uv.X || low.Uv.Y == high.Uv.Y)
            return null;

        // A pixel on the screen mixes neighbouring pixels of the texture.
        var (left, bottom, right, top) = surface.Filled;
        var from = PixelAt(new Vector2(left - 1, bottom - 1));
        var to = PixelAt(new Vector2(right + 1, top + 1));
        var first = Vector2.Clamp(Vector2.Min(from, to) - Vector2.One, Vector2.Zero, size);
        var last = Vector2.Clamp(Vector2.Max(from, to) + Vector2.One * 2, Vector2.Zero, size);
        return new PixelArea((int)first.X, (int)first.Y, (int)last.X, (int)last.Y);

        Vector2 PixelAt(Vector2 texel)
        {
            var share = (texel / texture.Size - low.Uv) / (high.Uv - low.Uv);
            var point = Vector2.Transform(low.Position + (high.Position - low.Position) * share, picture.Matrix);
            return (point + Vector2.One) / 2 * size;
        }
    }

    /// <param name="firstBatch">The first batch to draw of the first picture.</param>
    /// <param name="screen">Size in pixels of the screen, if the canvases lie on it.</param>
    void Draw(
        RenderScene scene,
        in Matrix4x4 view,
        float time,
        ref FrameCost cost,
        int firstBatch = 0,
        Vector2? screen = null,
        Frustum? seen = null
    )
    {
        var context = new Context(scene, view, time, screen);
        BeginDrawing();
        foreach (var picture in sorted)
        {
            if (seen is { } frustum && !frustum.Sees(BoundsOf(picture)))
                continue;
            DrawBatches(context, picture, firstBatch, picture.Batches.Count, ref cost);
            firstBatch = 0;
        }
        EndDrawing();
    }

    static void BeginDrawing()
    {
        Gl.Disable(Gl.CullFace);
        Gl.Enable(Gl.Blend);
    }

    static void EndDrawing()
    {
        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.CullFace);
    }

    void DrawBatches(in Context context, CanvasPicture picture, int from, int to, ref FrameCost cost)
    {
        Bind(picture);
        if (context.Scene.Letters != null)
            BindLetters(context.Scene.Letters);
        ShaderProgram? used = null;
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(picture.Batches)[from..to])
        {
            if (ProgramFor(batch) is var program && program != used)
            {
                (used = program)
                    .Use()
                    .Set("_MainTex", 0)
                    .Set("_Letters", 1)
                    .Set("_Matrix", picture.Matrix * context.View)
                    .Set("_Share", picture.Share);
                if (hiding is { } sizes)
                    program.Set("_Depth", DepthUnit).Set("_Window", sizes);
                SetClips(program, picture);
            }
            if (batch.Material != null)
                SetMaterial(program, batch.Material, context.Time);
            if (batch.Texture != null)
                Gl.BindTexture(Gl.Texture2D, cache[batch.Texture].Id);
            BlendWith(batch);
            var area = context.Screen is { } size ? AreaOf(picture, batch, size) : null;
            area?.Limit();
            Gl.DrawElements(Gl.Triangles, batch.Count * 6, Gl.UnsignedInt, batch.First * 6 * sizeof(int));
            if (area != null)
                Gl.Disable(Gl.ScissorTest);
            cost.Draws++;
            cost.Triangles += batch.Count * 2;
        }
    }

    void BlendWith(in CanvasPicture.Batch batch)
    {
        // What only adds light leaves a layer as transparent as it was.
        var leavesAlpha = batch.Adds && paintsLayer;
        Gl.BlendFuncSeparate(
            Gl.SourceAlpha,
            batch.Adds ? Gl.One : Gl.OneMinusSourceAlpha,
            leavesAlpha ? Gl.Zero : Gl.One,
            leavesAlpha ? Gl.One : Gl.OneMinusSourceAlpha
        );
    }

    /// <summary>Binds the letters, and also in place of a picture for shapes that show none: otherwise the driver would
    /// prepare their shader for whatever was bound there before.</summary>
    void BindLetters(Texture letters)
    {
        var id = cache[letters].Id;
        Gl.ActiveTexture(Gl.Texture0 + 1);
        Gl.BindTexture(Gl.Texture2D, id);
        Gl.ActiveTexture(Gl.Texture0);
        Gl.BindTexture(Gl.Texture2D, id);
    }

    public int WarmUp(string shader)
    {
        ProgramFor(new CanvasPicture.Batch { Needs = FlatNeeds.All, Material = new Material(shader, shader) });
        return 1;
    }

    ShaderProgram ProgramFor(in CanvasPicture.Batch batch)
    {
        var effect =
            batch.Material is { } material && Shaders.ForMenus.Contains(material.Shader)
                ? material.Shader.ToUpperInvariant()
                : "";
        var key = (batch.Needs, effect, hiding != null);
        if (programs.TryGetValue(key, out var program))
            return program;
        var defines = new List<string>();
        if (hiding != null)
            defines.Add("BEHIND");
        foreach (var need in Enum.GetValues<FlatNeeds>())
            if (need is not (FlatNeeds.None or FlatNeeds.All) && batch.Needs.HasFlag(need))
                defines.Add(need.ToString().ToUpperInvariant());
        if (effect.Length > 0)
            defines.AddRange(["EFFECT", effect]);
        return programs[key] = new ShaderProgram("Canvas", [.. defines]);
    }

    void SetMaterial(ShaderProgram program, Material material, float time)
    {
        program.Set("_Time", new Vector4(time, 0, 0, 0));
        foreach (var (property, value) in material.Properties.Items)
            program.Set(property.Name, value);
        foreach (var (property, values) in material.Arrays)
            fixed (Vector4* start = values)
                Gl.Uniform4fv(program[property.Name], values.Length, (float*)start);
        var unit = 2u;
        foreach (var (property, texture) in material.Textures)
        {
            Gl.ActiveTexture(Gl.Texture0 + unit);
            Gl.BindTexture(Gl.Texture2D, cache[texture].Id);
            program.Set(ShaderProperty.NameOf(property), (int)unit++);
        }
        Gl.ActiveTexture(Gl.Texture0);
    }

    void SetClips(ShaderProgram program, CanvasPicture picture)
    {
        for (var i = 0; i < picture.Clips.Count; i++)
        {
            var clip = picture.Clips[i];
            clips[i * 2] = new Vector4(clip.Min, clip.Max.X, clip.Max.Y);
            clips[i * 2 + 1] = new Vector4(clip.Radius, clip.Softness, clip.Outer, 0);
        }
        fixed (Vector4* start = clips)
            Gl.Uniform4fv(program["_Clips"], picture.Clips.Count * 2, (float*)start);
    }

    Held HeldFor(CanvasPicture picture)
    {
        if (!all.TryGetValue(picture, out var held))
            all[picture] = held = new Held();
        held.LastUsed = frame;
        return held;
    }

    void Bind(CanvasPicture picture)
    {
        var held = HeldFor(picture);
        Gl.BindVertexArray(held.Array);
        if (held.Version == picture.Version)
            return;
        Gl.BindBuffer(Gl.ArrayBuffer, held.Buffer);
        if (held.Version < 0)
        {
            ReadOnlySpan<(int size, uint type, int at)> parts =
            [
                (4, Gl.Float, 0),
                (4, Gl.Float, 16),
                (4, Gl.UnsignedByte, 32),
                (4, Gl.UnsignedByte, 36),
                (4, Gl.Float, 40),
                (2, Gl.Float, 56),
            ];
            for (var i = 0; i < parts.Length; i++)
            {
                Gl.EnableVertexAttribArray((uint)i);
                Gl.VertexAttribPointer(
                    (uint)i,
                    parts[i].size,
                    parts[i].type,
                    (byte)(parts[i].type == Gl.UnsignedByte ? 1 : 0),
                    sizeof(FlatVertex),
                    parts[i].at
                );
            }
            Gl.BindBuffer(Gl.ElementBuffer, indices);
        }
        held.Version = picture.Version;
        Gl.Fill(Gl.ArrayBuffer, picture.Vertices, Gl.StreamDraw);
        if (picture.Count / 4 > quadsHeld)
            Gl.Fill<int>(Gl.ElementBuffer, Renderer.QuadIndices(quadsHeld = picture.Count / 2), Gl.StaticDraw);
    }

    /// <summary>Returns the box in the world around all quads of a canvas.</summary>
    static Bounds BoundsOf(CanvasPicture picture)
    {
        var low = picture.Vertices[0].Position;
        var high = low;
        foreach (ref readonly var vertex in picture.Vertices)
        {
            low = Vector2.Min(low, vertex.Position);
            high = Vector2.Max(high, vertex.Position);
        }
        return new Bounds(new Vector3(low, 0), new Vector3(high, 0)).Transformed(picture.Matrix);
    }
}
