using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Maths;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

enum ShaderKind
{
    Toy,
    Hero,
    Unlit,
    Liquid,
    Glazed,
    Glowing,
}

/// <summary>Cost of one kind of objects in a frame. If a processor draws, the number of vertices matters most, because
/// they all pass through one thread.</summary>
public struct PassCost
{
    public int Draws,
        Vertices;

    public override readonly string ToString() => $"{Vertices} vertices in {Draws} draws";
}

/// <summary>Cost of the last frame.</summary>
public struct FrameCost
{
    /// <summary>Level: everything that stands still. Bodies: heroes and everything else that moves.</summary>
    public PassCost Level,
        Bodies,
        Outlines,
        Shadows;
    public int Draws,
        Triangles,
        Instances;

    /// <summary>Time for preparing the frame, without waiting for the driver, in milliseconds.</summary>
    public float Milliseconds;
}

/// <summary>Draws a <see cref="RenderScene"/>. Each camera draws solid objects, the sky, decals, and then everything
/// transparent. The picture of the window also gets contact shadows and smooth edges. There is one sun with one shadow
/// map.</summary>
public sealed unsafe partial class Renderer : IDisposable
{
    /// <summary>How long a frame that is seen may compile programs that can wait. The last one may take longer.</summary>
    const float MillisecondsToCompile = 4;

    readonly GpuCache cache;
    readonly Dictionary<(ShaderKind, Variant, int pattern), ShaderProgram> programs = [];

    /// <summary>Programs that were compiled for other <see cref="RenderSettings.Keywords"/>. Each is used until there is
    /// time to compile it anew.</summary>
    readonly HashSet<(ShaderKind, Variant, int pattern)> outdated = [];

    /// <summary>When the first program of this frame was compiled; 0 if there was none yet.</summary>
    long compilingSince;

    readonly ShaderProgram sky = new("Sky"),
        decal = new("Decal"),
        softDecal = new("Decal", "SOFT"),
        sprite = new("Sprite");
    readonly FlatRenderer flat;
    readonly CanvasRenderer canvases;
    readonly Dictionary<RenderScene, StaticBatches> statics = [];
    readonly uint emptyArray = Gl.Make(Gl.GenVertexArrays),
        clouds = Clouds.Paint();
    readonly List<Camera> cameras = [];
    readonly GpuMesh dome = Dome();
    readonly GpuClock clock = new();
    readonly HashSet<string> keywords = [];
    Surface? picture;

    /// <summary>The part of the world's picture that is drawn while something hides all of it.</summary>
    static readonly PixelArea FewPixels = new(0, 0, 8, 8);

    /// <summary>Whether the loading screen or a menu hides the world. Everything is drawn even then, so that the driver
    /// is prepared for it, but only into a few pixels.</summary>
    bool isWorldHidden;

    /// <summary>Whether a level has come or gone since the last call of <see cref="ForgetLastLevel"/>.</summary>
    bool mayForgetLevel;

    /// <summary>The picture of the world while it is smaller than the window; otherwise null. Texts in the world are
    /// then drawn later, straight into the window, so that they stay sharp.</summary>
    Surface? sharp;
    FrameCost cost;
    float lastTime;

    public Renderer(RenderSettings settings, bool isLive, params string[] fontFiles)
    {
        IsLive = isLive;
        cache = new GpuCache(waitsForForms: !isLive);
        Settings = settings;
        flat = new FlatRenderer(cache, fontFiles);
        canvases = new CanvasRenderer(cache);
        Gl.FrontFace(Gl.Clockwise);
        Gl.DepthFunc(Gl.LessOrEqual);
        PrepareInstances();
        PrepareSprites();
    }

    public bool IsLive { get; }
    public FrameCost Cost { get; private set; }
    public RenderSettings Settings { get; }

    [Flags]
    enum Variant
    {
        Instanced = 0,
        Static = 1,
        Skinned = 2,
        Outline = 4,
        Shadow = 8,
        Lamps = 16,
        Effects = 32,
        Through = 64,
        Gradient = 128,
        Textured = 256,
        Covering = 512,
    }

    internal static ShaderKind KindOf(Material material) => KindOf(material.Shader);

    static ShaderKind KindOf(string shader) =>
        shader switch
        {
            Shaders.Hero => ShaderKind.Hero,
            Shaders.Unlit => ShaderKind.Unlit,
            Shaders.Liquid => ShaderKind.Liquid,
            Shaders.Glazed => ShaderKind.Glazed,
            Shaders.Glowing => ShaderKind.Glowing,
            _ => ShaderKind.Toy,
        };

    static bool IsHero(ShaderKind kind) => kind is ShaderKind.Hero or ShaderKind.Glazed or ShaderKind.Glowing;

    /// <summary>Returns the shader program for a set of features, and compiles it when it is first needed. There is one
    /// for each set, because for a processor that draws, a branch that is not taken costs as much as one that
    /// is.</summary>
    ShaderProgram Program(ShaderKind kind, Variant variant, int pattern = 0)
    {
        var key = (kind, variant, pattern);
        if (programs.TryGetValue(key, out var program) && !(outdated.Contains(key) && HasTimeToCompile))
            return program;
        program?.Dispose();
        outdated.Remove(key);
        if (compilingSince == 0)
            compilingSince = Stopwatch.GetTimestamp();
        var defines = new List<string> { kind.ToString().ToUpperInvariant(), $"PATTERN {pattern}" };
        defines.AddRange(Sight.Defines);
        defines.AddRange(
            keywords.Where(keyword =>
                keyword.Length > 0 && keyword.All(letter => char.IsAsciiLetterOrDigit(letter) || letter == '_')
            )
        );
        if (IsHero(kind) && kind != ShaderKind.Hero)
            defines.Add("HERO");
        foreach (var flag in Enum.GetValues<Variant>())
            if (flag != 0 && variant.HasFlag(flag))
                defines.Add(flag.ToString().ToUpperInvariant());
        program = programs[key] = new ShaderProgram("World", [.. defines]);
        program.Use().Set("_ShadowMap", 1).Set("_Instances", 2).Set("_Gradient", 3);
        return program;
    }

    /// <summary>Whether this frame may compile a program that can wait. Behind a loading screen or a menu it always may,
    /// since nobody is held up.</summary>
    bool HasTimeToCompile =>
        isWorldHidden
        || compilingSince == 0
        || Stopwatch.GetElapsedTime(compilingSince).TotalMilliseconds < MillisecondsToCompile;

    /// <summary>Has all programs compiled anew when the quality changes. All together would stop the picture, with some
    /// drivers for seconds. So while the world is seen, better ones replace the others a few a frame, and cheaper ones
    /// wait for a loading screen or a menu.</summary>
    void FollowKeywords()
    {
        // Cheaper shaders are there to save time, and compiling them would take some just now.
        var isCheaper = Settings.Keywords.Count > 0;
        var canWait = isCheaper && !isWorldHidden && programs.Count > 0;
        if (!canWait && !keywords.SetEquals(Settings.Keywords))
        {
            keywords.Clear();
            keywords.UnionWith(Settings.Keywords);
            outdated.UnionWith(programs.Keys);
            rehearsed.Clear();
        }
        if (!isWorldHidden)
            return;
        foreach (var key in outdated)
            if (programs.Remove(key, out var program))
                program.Dispose();
        outdated.Clear();
    }

    /// <summary>Draws the scene into the window, whose framebuffer is bound afterwards.</summary>
    public void Draw(RenderScene scene, int width, int height, float time)
    {
        var start = Stopwatch.GetTimestamp();
        cost = default;
        lastTime = time;
        scene.DrawnWith = Settings;
        clock.Begin(Settings.GpuTimes);
        cache.NextFrame(Settings.SkippedMips);
        if (scene.ShownSoon.TryDequeue(out var texture))
            cache.Prepare(texture);
        var window = new Vector2(width, height);
        isWorldHidden = canvases.HidesWorld(scene);
        compilingSince = 0;
        FollowKeywords();
        var batches = Begin(scene, height, window);
        if (scene.OpensNext)
        {
            isWorldHidden = false;
            // The driver took memory for compiling. The picture that is drawn after its return takes longer, and this is one
            // that the loading screen still hides.
            NativeHeap.Trim();
        }

        var (across, down) = Settings.PictureSize(width, height);
        Fit(ref picture, SoftwareDriver.PictureWidth(across, width), down, withDepth: true, Settings.Samples);
        // Behind the loading screen, texts are drawn in both ways, since the picture may become smaller at any time.
        var isSmaller = picture.Width < width || isWorldHidden;
        sharp = isSmaller && cameras.Count(camera => camera.Target == null) == 1 ? picture : null;
        var main = DrawCameras(scene, batches, picture, window, time);
        if (isWorldHidden)
            FewPixels.Limit();
        Finish(main, width, height);
        if (sharp != null)
            canvases.DrawWorldSharply(
                scene,
                main!,
                new View(main!, sharp, window).Matrix,
                sharp,
                window,
                time,
                isWorldHidden,
                ref cost
            );
        sharp = null;
        Gl.Disable(Gl.ScissorTest);
        flat.Draw(scene.Overlay, ref cost);
        canvases.DrawWindow(scene, window, time, showsWorld: main != null, Settings.SkippedMips, ref cost);
        if (isWorldHidden)
            canvases.Rehearse(scene, picture);
        isWorldHidden = false;
        clock.End();
        cost.Milliseconds = (float)Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        Cost = cost;
    }

    /// <summary>Collects the cameras of the scene, or only the given one, and what they see, and draws the
    /// shadows.</summary>
    /// <param name="shown">Size in which the picture of cameras without a target is finally shown.</param>
    StaticBatches Begin(RenderScene scene, int height, Vector2 shown, Camera? only = null)
    {
        cameras.Clear();
        if (only != null)
            cameras.Add(only);
        else
            foreach (var camera in scene.Cameras)
                if (camera.Enabled)
                    cameras.Add(camera);
        cameras.Sort(
            static (a, b) =>
                (a.Target == null).CompareTo(b.Target == null) is var byTarget and not 0
                    ? byTarget
                    : a.Depth.CompareTo(b.Depth)
        );

        if (!statics.TryGetValue(scene, out var batches))
            statics[scene] = batches = new StaticBatches();
        mayForgetLevel |= batches.Update(scene);
        if (mayForgetLevel && isWorldHidden)
            ForgetLastLevel();
        foreach (var batch in batches.Batches)
            batch.Mesh = cache[batch.Whole];
        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.CullFace);
        FindShadowed(scene, shown);
        CollectInstances(scene, height);
        AddMovingThings(batches.Things);
        var filming = cameras.Find(static camera => camera.Subject != null);
        batches.Things.Update(filming, shown.X / shown.Y, lastTime);
        foreach (var canvas in scene.Canvases)
            if (canvas.LiesOnThing)
                canvas.Share = filming == null ? 1 : batches.Things.ShareOf(canvas, filming);
        WriteVisibilities(batches.Things);
        SendInstances();
        if (cameras.Count > 0)
            DrawShadows(scene, batches, cameras[^1]);
        return batches;
    }

    /// <summary>Frees whatever only the last level or the menus needed. This takes a while, so it waits for a loading
    /// screen or a menu: the scenes between the rounds appear without one.</summary>
    void ForgetLastLevel()
    {
        mayForgetLevel = false;
        cache.DropUnused(frames: 1);
        foreach (var (key, program) in programs)
            if (key.pattern != 0 && programs.Remove(key))
                program.Dispose();
        rehearsed.RemoveWhere(key => key.pattern != 0);
        FreeShadows();
        NativeHeap.Trim();
    }

    /// <summary>Draws each camera into its own target, or into the given surface if it has none. Returns the first
    /// camera without a target, or null.</summary>
    Camera? DrawCameras(RenderScene scene, StaticBatches batches, Surface screen, Vector2 shown, float time)
    {
        Camera? main = null;
        foreach (var camera in cameras)
        {
            var surface = camera.Target is { } target ? cache.SurfaceOf(target) : screen;
            DrawCamera(
                scene,
                batches,
                camera,
                surface,
                camera.Target?.Size ?? shown,
                time,
                clear: !camera.IsOverlay || camera.Target == null && main == null
            );
            if (camera.Target == null)
                main ??= camera;
        }
        return main;
    }

    /// <summary>Returns the surface if it has the wanted size and samples. Otherwise replaces it.</summary>
    static Surface Fit([NotNull] ref Surface? surface, int width, int height, bool withDepth = false, int samples = 0)
    {
        width = Math.Max(1, width);
        height = Math.Max(1, height);
        if (surface != null && (surface.Width, surface.Height, surface.Samples) == (width, height, samples))
            return surface;
        surface?.Dispose();
        return surface = new Surface(width, height, withDepth, samples);
    }

    /// <param name="shown">Size in which the surface is finally shown. The surface itself may have other
    /// proportions.</param>
    void DrawCamera(
        RenderScene scene,
        StaticBatches batches,
        Camera camera,
        Surface surface,
        Vector2 shown,
        float time,
        bool clear
    )
    {
        var view = new View(camera, surface, shown);
        surface.Bind();
        var filled = clear ? FilledArea(scene, batches, camera, view) : surface.Whole;
        var changed = surface.Filled.Union(filled);
        surface.Filled = filled;
        if (isWorldHidden && camera.Target == null)
            changed = FewPixels;
        if (camera.Viewport != new Vector4(0, 0, 1, 1))
        {
            var x = (int)(camera.Viewport.X * surface.Width);
            var y = (int)(camera.Viewport.Y * surface.Height);
            var w = (int)(camera.Viewport.Z * surface.Width);
            var h = (int)(camera.Viewport.W * surface.Height);
            Gl.Viewport(x, y, w, h);
            Gl.Scissor(x, y, w, h);
            Gl.Enable(Gl.ScissorTest);
        }
        else if (changed != surface.Whole)
            changed.Limit();
        Gl.Enable(Gl.DepthTest);
        Gl.DepthMask(1);
        if (camera.Background is { } back)
            Gl.ClearColor(back.R, back.G, back.B, back.A);
        Gl.Clear(clear && camera.Background != null ? Gl.ColorBit | Gl.DepthBit : Gl.DepthBit);

        DrawSolid(scene, batches, view, time);
        if (camera.Target == null)
            Rehearse(scene, batches, view, time);
        else
            RehearsePortraits(scene, view, time);
        if (clear && camera.Background == null)
            DrawSky(scene, view, time);
        DrawDecals(scene, view);
        DrawThrough(scene, view, time);
        if (surface != sharp || isWorldHidden)
            canvases.DrawWorld(scene, camera, view.Matrix, time, isWorldHidden, ref cost);
        Gl.Disable(Gl.ScissorTest);
        // Nobody reads the depth of a texture, only that of the window's picture.
        surface.Resolve(camera.Target == null ? Gl.ColorBit | Gl.DepthBit : Gl.ColorBit, changed);
        if (camera.Target is not { IsDrawnOnce: true })
            return;
        surface.DropDepthAndSamples();
        surface.MakeMips();
    }

    void DrawSky(RenderScene scene, View view, float time)
    {
        var (sun, air) = (scene.Sun, scene.Sky);
        sky.Use()
            .Set("_ViewProjection", view.Matrix)
            .Set("_Eye", view.Eye)
            .Set("_Time", time * air.CloudSpeed)
            .Set("_Clouds", 0)
            .Set("_Top", air.Top)
            .Set("_Horizon", air.Horizon)
            .Set("_Ground", air.Ground)
            .Set("_CloudColor", air.Clouds.WithAlpha(air.CloudAmount))
            .Set("_Sun", -Vector3.Normalize(sun.Direction))
            .Set("_SunColor", sun.Color);
        Bind(0, clouds);
        Gl.DepthMask(0);
        Gl.Disable(Gl.CullFace);
        Draw(dome, 1, ref cost.Level);
        Gl.Enable(Gl.CullFace);
        Gl.DepthMask(1);
    }

    static GpuMesh Dome()
    {
        const int around = 40,
            rings = 14;
        var vertices = new List<Vertex>();
        var indices = new List<int>();
        for (var ring = 0; ring <= rings; ring++)
        for (var i = 0; i <= around; i++)
        {
            // The rings are closer together at the horizon, where the colours change.
            var up = ring == 0 ? -1 : -0.3f + 1.3f * MathF.Pow((ring - 1f) / (rings - 1), 1.4f);
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / around);
            var flat = MathF.Sqrt(Math.Max(0, 1 - up * up));
            vertices.Add(
                new Vertex(new Vector3(sin * flat, up, cos * flat), default, 0, new Vector2((float)i / around, 0))
            );
            if (ring == rings || i == around)
                continue;
            var at = ring * (around + 1) + i;
            indices.AddRange([at, at + 1, at + around + 1, at + 1, at + around + 2, at + around + 1]);
        }
        var mesh = new GpuMesh();
        mesh.Upload([.. vertices], [.. indices]);
        return mesh;
    }

    void FullScreen()
    {
        Gl.Disable(Gl.CullFace);
        Gl.BindVertexArray(emptyArray);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
        Gl.Enable(Gl.CullFace);
        cost.Draws++;
    }

    static void Bind(uint unit, uint texture)
    {
        Gl.ActiveTexture(Gl.Texture0 + unit);
        Gl.BindTexture(Gl.Texture2D, texture);
    }

    void SetLight(ShaderProgram program, RenderScene scene, View view)
    {
        var (sun, fog) = (view.Sun ?? scene.Sun, scene.Fog);
        program
            .Set("_SunDirection", Vector3.Normalize(sun.Direction))
            .Set("_SunColor", Linear(sun.Color) * sun.Strength)
            .Set("_Shade", Linear(sun.Shade))
            .Set("_Above", Linear(sun.FromAbove) * sun.Ambient)
            .Set("_Below", Linear(sun.FromBelow) * sun.Ambient)
            .Set("_FogColor", fog.Color)
            .Set("_Fog", new Vector4(fog.Start, 1 / Math.Max(0.01f, fog.End - fog.Start), fog.Enabled ? 1 : 0, 0))
            .Set("_Eye", view.Eye)
            .Set("_Subject", view.Sight.ToSubject)
            .Set("_ShadowMatrix", shadowMatrix)
            .Set(
                "_ShadowSettings",
                new Vector4(
                    1f / Settings.Level.ShadowSize,
                    sun.CastsShadows ? sun.ShadowDistance : 0,
                    5 / sun.ShadowDistance,
                    0
                )
            );
        var lamps = LampsOf(scene, view);
        program.Set("_Lamps", lamps);
        for (var i = 0; i < lamps; i++)
            program
                .Set(LampPositions[i], new Vector4(scene.Lights[i].Position, scene.Lights[i].Range))
                .Set(LampColors[i], Linear(scene.Lights[i].Color) * scene.Lights[i].Strength);
    }

    /// <summary>Returns how many lamps shine on what a camera sees. A portrait that is kept must not show the flash of an
    /// effect that happens to play while it is drawn.</summary>
    int LampsOf(RenderScene scene, View view) =>
        view.IsDrawnOnce ? 0 : Math.Min(Settings.Level.Lamps, scene.Lights.Count);

    static readonly string[] LampPositions = [.. Enumerable.Range(0, 4).Select(i => $"_LampPosition[{i}]")];
    static readonly string[] LampColors = [.. Enumerable.Range(0, 4).Select(i => $"_LampColor[{i}]")];

    internal static Vector4 Linear(Color color) =>
        new(color.R * color.R, color.G * color.G, color.B * color.B, color.A);

    /// <summary>Returns the pixels of the window, with four bytes each, from the top row on.</summary>
    public static byte[] ReadWindow(int width, int height)
    {
        var pixels = new byte[width * height * 4];
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        Gl.PixelStorei(Gl.PackAlignment, 1);
        fixed (byte* start = pixels)
            Gl.ReadPixels(0, 0, width, height, Gl.Rgba, Gl.UnsignedByte, start);
        var flipped = new byte[pixels.Length];
        for (var y = 0; y < height; y++)
            pixels.AsSpan(y * width * 4, width * 4).CopyTo(flipped.AsSpan((height - 1 - y) * width * 4));
        for (var i = 3; i < flipped.Length; i += 4)
            flipped[i] = 255;
        return flipped;
    }

    public void Dispose()
    {
        foreach (var batches in statics.Values)
            batches.Dispose();
        foreach (var surface in new[] { picture, covered, softened, bright, spread })
            surface?.Dispose();
    }

    /// <summary>A camera with the values that are calculated from it. The depth of OpenGL runs from -1 to 1.</summary>
    readonly struct View
    {
        static Matrix4x4 ToGl(in Matrix4x4 matrix) =>
            matrix * new Matrix4x4(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

        public readonly Matrix4x4 Matrix,
            FromScreen;
        public readonly Vector3 Eye,
            Right,
            Up,
            Forward;

        public readonly Sight Sight;
        public readonly uint Layers;
        public readonly bool IsDrawnOnce;
        public readonly Sun? Sun;
        public readonly Surface Surface;
        readonly Frustum frustum;

        public View(Camera camera, Surface surface, Vector2 shown)
            : this(MatrixOf(camera, shown))
        {
            Sight = new Sight(camera);
            Eye = camera.Position;
            Right = camera.Right;
            Up = camera.Up;
            Forward = camera.Forward;
            Layers = camera.Layers;
            IsDrawnOnce = camera.Target is { IsDrawnOnce: true };
            Sun = camera.Sun;
            Surface = surface;
            Matrix4x4.Invert(Matrix, out FromScreen);
        }

        public View(in Matrix4x4 matrix)
        {
            Surface = null!;
            Matrix = matrix;
            frustum = new Frustum(matrix);
        }

        public static Matrix4x4 MatrixOf(Camera camera, Vector2 shown) =>
            camera.View
            * ToGl(camera.ProjectionFor(shown.X * camera.Viewport.Z / Math.Max(1, shown.Y * camera.Viewport.W)));

        public bool Sees(Vector3 center, float radius) => frustum.Sees(center, radius);

        /// <summary>Returns whether the view shows any object of a batch. The box around all of them is often in view
        /// although none of them is.</summary>
        public bool Sees(StaticBatches.Batch batch)
        {
            if (!frustum.Sees(batch.Bounds))
                return false;
            foreach (ref readonly var box in batch.Boxes.AsSpan())
                if (frustum.Sees(box))
                    return true;
            return false;
        }
    }
}
