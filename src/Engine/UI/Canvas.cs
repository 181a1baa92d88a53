using System.Numerics;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>On the screen, in front of a camera, or standing in the world.</summary>
public enum CanvasMode
{
    Screen,
    Camera,
    World,
}

/// <summary>What rectangles are drawn on. A canvas within another belongs to it; with <see cref="OverridesSorting"/> it is
/// drawn apart, by its own order.</summary>
public sealed class Canvas : SceneBehaviour
{
    readonly List<RectTransform> layouts = [];
    readonly CanvasPicture picture = new();
    UserInterface? ui;
    CanvasMode mode;
    int sortingOrder;
    bool overridesSorting,
        isChanged = true;
    int generation;

    public CanvasMode Mode
    {
        get => mode;
        set => Change(ref mode, value);
    }

    /// <summary>The camera that sees it; in the world none is needed.</summary>
    public Camera? Camera { get; set; }

    /// <summary>How far in front of its camera it stands.</summary>
    public float PlaneDistance { get; set; } = 1;

    /// <summary>Points that the screen has at least; it is scaled to keep that.</summary>
    public Vector2 ReferenceSize { get; set; } = new(1280, 720);

    /// <summary>0 keeps the width of <see cref="ReferenceSize"/>, 1 its height; null keeps both visible.</summary>
    public float? Match { get; set; }

    /// <summary>Higher is drawn over lower.</summary>
    public int SortingOrder
    {
        get => sortingOrder;
        set => Change(ref sortingOrder, value);
    }
    public bool OverridesSorting
    {
        get => overridesSorting;
        set => Change(ref overridesSorting, value);
    }

    /// <summary>Pixels a point.</summary>
    public float ScaleFactor { get; private set; } = 1;

    public RectTransform Rect => Object.GetOrAdd<RectTransform>();

    /// <summary>The outermost canvas, which may be this one.</summary>
    public Canvas Root => Object.Parent?.Get<RectTransform>()?.Canvas ?? this;
    public bool IsRoot => Root == this;

    public UserInterface UI => ui ??= UserInterface.Of(Stage.Picture);
    public CanvasPicture Picture => picture;

    /// <summary>Chooses what a pointer may hit; gets all that lies under it in this canvas and those in front, and may take hits out. Null lets all pass.</summary>
    public Action<PointerData, List<PointerHit>>? HitFilter { get; set; }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsRunning)
            Root.Touch();
    }

    protected internal override void OnEnabled()
    {
        ui = UserInterface.Of(Stage.Picture);
        ui.Add(this);
        if (IsRoot)
            Fit();
        Root.Touch();
    }

    protected internal override void OnDisabled()
    {
        ui?.Remove(this);
        if (Object.Parent != null && !IsRoot)
            Root.Touch();
    }

    protected internal override void OnCopied()
    {
        ui = null;
        layouts.Clear();
    }

    /// <summary>Something on it looks different.</summary>
    public void Touch() => isChanged = true;

    internal void RequestLayout(RectTransform rect)
    {
        if (!layouts.Contains(rect))
            layouts.Add(rect);
        isChanged = true;
    }

    /// <summary>Brings layout and picture up to date now.</summary>
    public void Update()
    {
        if (!IsRoot)
        {
            Root.Update();
            return;
        }
        Fit();
        // Canvases of their own order stand where this one stands.
        for (var i = 0; i < UI.Canvases.Count; i++)
            if (UI.Canvases[i] is { OverridesSorting: true } inner && inner != this && inner.Root == this)
                inner.Follow(this);
        if (generation != UI.Generation)
        {
            generation = UI.Generation;
            isChanged = true;
        }
        if (!isChanged)
            return;
        // What other listeners changed since the last layout.
        UpdateLayout();
        isChanged = false;
        CanvasPainter.Paint(this);
        // An atlas that was emptied on the way moved everything.
        if (generation == UI.Generation)
            return;
        generation = UI.Generation;
        CanvasPainter.Paint(this);
    }

    /// <summary>Sizes that depend on each other settle within a few rounds.</summary>
    public void UpdateLayout()
    {
        Fit();
        if (!isChanged)
            return;
        for (var round = 0; round < 4; round++)
        {
            while (layouts.Count > 0)
            {
                var rect = layouts[^1];
                layouts.RemoveAt(layouts.Count - 1);
                if (rect.IsRunning)
                    LayoutPass.Rebuild(rect);
            }
            TellSizes(Object);
            if (layouts.Count == 0)
                return;
        }
    }

    static void TellSizes(SceneObject obj)
    {
        if (!obj.Active)
            return;
        obj.Get<RectTransform>()?.TellSize();
        for (var i = 0; i < obj.Children.Count; i++)
            TellSizes(obj.Children[i]);
    }

    void Follow(Canvas root)
    {
        picture.Matrix = root.picture.Matrix;
        picture.IsInWorld = root.picture.IsInWorld;
        picture.Camera = root.picture.Camera;
        picture.Order = sortingOrder;
        picture.Layer = root.picture.Layer;
    }

    /// <summary>Takes the size of what it is shown on.</summary>
    void Fit()
    {
        var rect = Rect;
        picture.Order = sortingOrder;
        picture.Layer = Object.Layer;
        picture.IsInWorld = mode != CanvasMode.Screen;
        picture.Camera = mode == CanvasMode.Camera ? Camera : null;
        if (mode == CanvasMode.World)
        {
            picture.Matrix = Object.World.ToMatrix();
            return;
        }
        var screen = ScreenSize;
        var shares = screen / ReferenceSize;
        ScaleFactor = Match is { } match
            ? MathF.Pow(shares.X, 1 - match) * MathF.Pow(shares.Y, match)
            : MathF.Min(shares.X, shares.Y);
        rect.SizeDelta = screen / ScaleFactor;
        if (mode == CanvasMode.Screen || Camera is not { } camera)
        {
            picture.IsInWorld = false;
            var half = screen / ScaleFactor / 2;
            picture.Matrix =
                Matrix4x4.CreateTranslation(new Vector3((rect.Pivot - new Vector2(0.5f)) * half * 2, 0))
                * Matrix4x4.CreateScale(1 / half.X, 1 / half.Y, 1);
            return;
        }
        var projection = camera.ProjectionFor(screen.X / screen.Y);
        var height = 2 / projection.M22 * (projection.M34 != 0 ? PlaneDistance : 1);
        picture.Matrix =
            Matrix4x4.CreateScale(height / rect.SizeDelta.Y)
            * Matrix4x4.CreateFromQuaternion(camera.Rotation)
            * Matrix4x4.CreateTranslation(camera.Position + camera.Forward * PlaneDistance);
    }

    public Vector2 ScreenSize =>
        mode == CanvasMode.Camera && Camera?.Target is { } target ? target.Size : Stage.Picture.Screen;

    Camera? Seer =>
        Camera
        ?? (
            mode == CanvasMode.World
                ? Stage.Picture.Cameras.Find(camera => camera is { Enabled: true, Target: null })
                : null
        );

    public Vector3 ToWorld(Vector2 point) =>
        picture.IsInWorld
            ? Vector3.Transform(new Vector3(point, 0), picture.Matrix)
            : new Vector3((point - Rect.Rect.Min) * ScaleFactor, 0);

    public Vector2 FromWorld(Vector3 world)
    {
        if (!picture.IsInWorld)
            return new Vector2(world.X, world.Y) / ScaleFactor + Rect.Rect.Min;
        Matrix4x4.Invert(picture.Matrix, out var inverse);
        return Vector3.Transform(world, inverse) is var point ? new Vector2(point.X, point.Y) : default;
    }

    /// <summary>Where a point of the canvas shows, in pixels from the lower left.</summary>
    public Vector2 ToScreen(Vector2 point)
    {
        var world = ToWorld(point);
        if (!picture.IsInWorld || Seer is not { } camera)
            return new Vector2(world.X, world.Y);
        var screen = ScreenSize;
        var seen = camera.Project(world, screen.X / screen.Y);
        return new Vector2(seen.X, 1 - seen.Y) * screen;
    }

    /// <summary>The point of the canvas under a point of the screen (pixels from the lower left); false when there is
    /// none.</summary>
    public bool FromScreen(Vector2 screen, out Vector2 point)
    {
        point = screen / ScaleFactor + Rect.Rect.Min;
        if (!picture.IsInWorld)
            return true;
        if (Seer is not { } camera)
            return false;
        var size = ScreenSize;
        var all = picture.Matrix * camera.View * camera.ProjectionFor(size.X / size.Y);
        var at = screen / size * 2 - Vector2.One;
        // The two coordinates solve: clip.xy - at * clip.w = 0.
        float a = all.M11 - at.X * all.M14,
            b = all.M21 - at.X * all.M24,
            c = all.M41 - at.X * all.M44;
        float d = all.M12 - at.Y * all.M14,
            e = all.M22 - at.Y * all.M24,
            f = all.M42 - at.Y * all.M44;
        var determinant = a * e - b * d;
        if (MathF.Abs(determinant) < 1e-12f)
            return false;
        point = new Vector2(b * f - c * e, c * d - a * f) / determinant;
        return all.M14 * point.X + all.M24 * point.Y + all.M44 > 0;
    }
}
