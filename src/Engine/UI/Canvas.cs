using System.Numerics;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Where a canvas is drawn: flat on the screen, in front of a camera, or standing in the world.</summary>
public enum CanvasMode
{
    Screen,
    Camera,
    World,
}

/// <summary>The surface that a tree of rectangles is drawn on. A canvas within another belongs to the outer one. With
/// <see cref="OverridesSorting"/> it is still laid out with the outer one, but drawn separately, in its own
/// order.</summary>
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

    /// <summary>The camera that sees the canvas. A canvas in the world needs none: the main camera sees it.</summary>
    public Camera? Camera { get; set; }

    /// <summary>Distance between the canvas and its camera, in <see cref="CanvasMode.Camera"/>.</summary>
    public float PlaneDistance { get; set; } = 1;

    /// <summary>The canvas is scaled so that the screen is at least this many points wide and high.</summary>
    public Vector2 ReferenceSize { get; set; } = new(1280, 720);

    /// <summary>Which side of <see cref="ReferenceSize"/> is kept exactly: 0 the width, 1 the height; null keeps both
    /// visible.</summary>
    public float? Match { get; set; }

    /// <summary>A canvas with a higher order is drawn over those with a lower one.</summary>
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

    /// <summary>Whether a canvas in the world lies on a thing of the level, such as a sign. It is seen through together
    /// with that.</summary>
    public bool LiesOnThing { get; set; }

    /// <summary>Number of pixels per point.</summary>
    public float ScaleFactor { get; private set; } = 1;

    public RectTransform Rect => Object.GetOrAdd<RectTransform>();

    /// <summary>The outermost canvas, which may be this one.</summary>
    public Canvas Root => Object.Parent?.Get<RectTransform>()?.Canvas ?? this;
    public bool IsRoot => Root == this;

    public UserInterface UI => ui ??= UserInterface.Of(Stage.Picture);
    public CanvasPicture Picture => picture;

    /// <summary>Chooses what a pointer may hit. It gets all that lies under the pointer, in this canvas and in those in
    /// front, and may remove hits. With null, nothing is removed.</summary>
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

    /// <summary>Has the canvas painted anew, because something on it looks different.</summary>
    public void Touch() => isChanged = true;

    internal void RequestLayout(RectTransform rect)
    {
        if (!layouts.Contains(rect))
            layouts.Add(rect);
        isChanged = true;
    }

    /// <summary>Brings the layout and the picture up to date now.</summary>
    public void Update()
    {
        if (!IsRoot)
        {
            Root.Update();
            return;
        }
        Fit();
        // Canvases that are sorted separately share the matrix and the camera of this one.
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
        // Listeners may have changed sizes since the last layout.
        UpdateLayout();
        isChanged = false;
        CanvasPainter.Paint(this);
        // Painting may have emptied a full atlas. Then all its sprites have moved, and the picture is painted again.
        if (generation == UI.Generation)
            return;
        generation = UI.Generation;
        CanvasPainter.Paint(this);
    }

    /// <summary>Brings the layout up to date. Sizes that depend on each other settle within a few rounds.</summary>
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
            ReportSizes(Object);
            if (layouts.Count == 0)
                return;
        }
    }

    static void ReportSizes(SceneObject obj)
    {
        if (!obj.Active)
            return;
        obj.Get<RectTransform>()?.ReportSize();
        for (var i = 0; i < obj.Children.Count; i++)
            ReportSizes(obj.Children[i]);
    }

    void Follow(Canvas root)
    {
        picture.Matrix = root.picture.Matrix;
        picture.IsInWorld = root.picture.IsInWorld;
        picture.Camera = root.picture.Camera;
        picture.Order = sortingOrder;
        picture.Layer = root.picture.Layer;
    }

    /// <summary>Fits the canvas to the screen, or to the picture that its camera draws.</summary>
    void Fit()
    {
        var rect = Rect;
        picture.Order = sortingOrder;
        picture.Layer = Object.Layer;
        picture.IsInWorld = mode != CanvasMode.Screen;
        picture.LiesOnThing = LiesOnThing;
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

    Camera? SeeingCamera =>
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

    /// <summary>Converts a point of the canvas to pixels of the screen, from the lower left.</summary>
    public Vector2 ToScreen(Vector2 point)
    {
        var world = ToWorld(point);
        if (!picture.IsInWorld || SeeingCamera is not { } camera)
            return new Vector2(world.X, world.Y);
        var screen = ScreenSize;
        var seen = camera.Project(world, screen.X / screen.Y);
        return new Vector2(seen.X, 1 - seen.Y) * screen;
    }

    /// <summary>Finds the point of the canvas under a point of the screen (pixels from the lower left). False when
    /// there is none.</summary>
    public bool FromScreen(Vector2 screen, out Vector2 point)
    {
        point = screen / ScaleFactor + Rect.Rect.Min;
        if (!picture.IsInWorld)
            return true;
        if (SeeingCamera is not { } camera)
            return false;
        var size = ScreenSize;
        var toClip = picture.Matrix * camera.View * camera.ProjectionFor(size.X / size.Y);
        var target = screen / size * 2 - Vector2.One;
        // Two linear equations, one for each coordinate, say that the point shows at the target: clip.xy - target *
        // clip.w = 0.
        float a = toClip.M11 - target.X * toClip.M14,
            b = toClip.M21 - target.X * toClip.M24,
            c = toClip.M41 - target.X * toClip.M44;
        float d = toClip.M12 - target.Y * toClip.M14,
            e = toClip.M22 - target.Y * toClip.M24,
            f = toClip.M42 - target.Y * toClip.M44;
        var determinant = a * e - b * d;
        if (MathF.Abs(determinant) < 1e-12f)
            return false;
        point = new Vector2(b * f - c * e, c * d - a * f) / determinant;
        var isInFrontOfCamera = toClip.M14 * point.X + toClip.M24 * point.Y + toClip.M44 > 0;
        return isInFrontOfCamera;
    }
}
