using System.Numerics;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>The quads that one graphic consists of. Their positions are relative to the pivot of its
/// rectangle.</summary>
public sealed class FlatMesh
{
    FlatVertex[] vertices = new FlatVertex[4];

    public int Count { get; private set; }
    public Span<FlatVertex> Vertices => vertices.AsSpan(0, Count);

    /// <summary>The texture that quads of the kind <see cref="FlatKind.Picture"/> show.</summary>
    public Texture? Texture { get; set; }
    public Rect Bounds { get; private set; }
    internal FlatNeeds Needs { get; private set; }

    public void Clear()
    {
        Count = 0;
        Texture = null;
    }

    /// <summary>Adds a quad: lower left, upper left, upper right and lower right corner.</summary>
    public Span<FlatVertex> Quad(Rect rect, Color color, FlatKind kind = FlatKind.Shape)
    {
        var quad = Quad();
        quad[0].Position = rect.Min;
        quad[1].Position = new Vector2(rect.Min.X, rect.Max.Y);
        quad[2].Position = rect.Max;
        quad[3].Position = new Vector2(rect.Max.X, rect.Min.Y);
        var packed = color.Packed;
        foreach (ref var vertex in quad)
        {
            vertex.Color = packed;
            vertex.Kind = (float)kind;
            vertex.Half = new Vector2(1e6f);
        }
        return quad;
    }

    public Span<FlatVertex> Quad()
    {
        if (Count + 4 > vertices.Length)
            Array.Resize(ref vertices, vertices.Length * 2);
        Count += 4;
        var quad = vertices.AsSpan(Count - 4, 4);
        quad.Clear();
        foreach (ref var vertex in quad)
            vertex.Saturation = 1;
        return quad;
    }

    /// <summary>Adds a triangle, as a quad whose last two corners coincide.</summary>
    public Span<FlatVertex> Triangle(Vector2 a, Vector2 b, Vector2 c, Color color, FlatKind kind = FlatKind.Shape)
    {
        var quad = Quad(default, color, kind);
        quad[0].Position = a;
        quad[1].Position = b;
        quad[2].Position = c;
        quad[3].Position = c;
        return quad;
    }

    /// <summary>Adds a rectangle with round corners. With softness it fades out over that distance around its edge, as
    /// a shadow does.</summary>
    public Span<FlatVertex> Shape(
        Rect rect,
        Color color,
        float radius = 0,
        float border = 0,
        Color borderColor = default,
        float softness = 0
    ) =>
        radius <= 0 && border <= 0 && softness <= 0
            ? Quad(rect, color)
            : Shape(rect.Shrink(-softness - 1), rect, color, radius, border, borderColor, softness);

    /// <summary>Draws the shape but leaves out <paramref name="hole"/>, which something else covers.</summary>
    public void ShapeAround(Rect hole, Rect rect, Color color, float radius, float softness = 0)
    {
        var all = rect.Shrink(-softness - 1);
        if (hole.Size.X < 60 || hole.Size.Y < 60)
        {
            Shape(all, rect, color, radius, softness: softness);
            return;
        }
        Shape(Rect.Between(all.Min, new Vector2(all.Max.X, hole.Min.Y)), rect, color, radius, softness: softness);
        if (all.Max.Y > hole.Max.Y)
            Shape(Rect.Between(new Vector2(all.Min.X, hole.Max.Y), all.Max), rect, color, radius, softness: softness);
        Shape(
            Rect.Between(new Vector2(all.Min.X, hole.Min.Y), new Vector2(hole.Min.X, hole.Max.Y)),
            rect,
            color,
            radius,
            softness: softness
        );
        Shape(
            Rect.Between(new Vector2(hole.Max.X, hole.Min.Y), new Vector2(all.Max.X, hole.Max.Y)),
            rect,
            color,
            radius,
            softness: softness
        );
    }

    /// <summary>Draws only <paramref name="part"/> of the shape that <paramref name="rect"/> describes.</summary>
    Span<FlatVertex> Shape(
        Rect part,
        Rect rect,
        Color color,
        float radius,
        float border = 0,
        Color borderColor = default,
        float softness = 0
    )
    {
        var middle = rect.Center;
        var half = rect.Size / 2;
        var quad = Quad(part, color);
        foreach (ref var vertex in quad)
        {
            vertex.Inside = vertex.Position - middle;
            vertex.Half = half;
            vertex.Softness = softness;
            vertex.Border = border;
            vertex.BorderColor = borderColor.Packed;
            vertex.Radius = MathF.Min(radius, MathF.Min(half.X, half.Y));
        }
        return quad;
    }

    /// <summary>Adds a part of <see cref="Texture"/>. The source is its left, top, width and height as
    /// shares.</summary>
    public Span<FlatVertex> Picture(Rect rect, Vector4 source, Color color)
    {
        var quad = Quad(rect, color, FlatKind.Picture);
        quad[0].Uv = new Vector2(source.X, source.Y + source.W);
        quad[1].Uv = new Vector2(source.X, source.Y);
        quad[2].Uv = new Vector2(source.X + source.Z, source.Y);
        quad[3].Uv = new Vector2(source.X + source.Z, source.Y + source.W);
        return quad;
    }

    internal void Finish()
    {
        Needs = 0;
        if (Count == 0)
            return;
        for (var i = 0; i < Count; i += 4)
        {
            ref var vertex = ref vertices[i];
            Needs |= vertex.Kind switch
            {
                0 => 0,
                1 => FlatNeeds.Pictures,
                2 => FlatNeeds.Letters,
                _ => FlatNeeds.More,
            };
            if (vertex.Kind < 2 && vertex.Half.X < 1e5f)
                Needs |= FlatNeeds.Shapes;
            if (vertex.Saturation < 1)
                Needs |= FlatNeeds.More;
        }
        var min = vertices[0].Position;
        var max = vertices[0].Position;
        for (var i = 1; i < Count; i++)
        {
            min = Vector2.Min(min, vertices[i].Position);
            max = Vector2.Max(max, vertices[i].Position);
        }
        Bounds = Rect.Between(min, max);
    }
}

/// <summary>Changes the quads of the graphic on the same object after the graphic made them.</summary>
public interface IMeshEffect
{
    void Change(FlatMesh mesh, Rect rect);
}

/// <summary>Base of everything that a canvas shows. Its quads are made anew only when it, its size or its texture
/// changed.</summary>
public abstract class Graphic : SceneBehaviour
{
    readonly FlatMesh mesh = new();
    Color color = Color.White;
    Material? material;
    bool isStale = true,
        isGrey,
        addsLight;
    Rect filledRect;
    int generation = -1;

    public Color Color
    {
        get => color;
        set => Change(ref color, value);
    }

    /// <summary>Shown without colours, as something that can't be had yet.</summary>
    public bool IsGrey
    {
        get => isGrey;
        set => Change(ref isGrey, value);
    }

    /// <summary>Whether pointers hit the graphic, or pass through it.</summary>
    public bool CatchesPointer { get; set; } = true;

    /// <summary>Shrinks the area that pointers hit by left, bottom, right and top; negative values widen it.</summary>
    public Vector4 HitPadding { get; set; }

    /// <summary>When true, the graphic brightens what lies below instead of covering it.</summary>
    public bool AddsLight
    {
        get => addsLight;
        set => Change(ref addsLight, value);
    }

    /// <summary>One of the shaders for menus (<see cref="Shaders.ForMenus"/>) with its values, which may change at any
    /// time.</summary>
    public Material? Material
    {
        get => material;
        set => Change(ref material, value);
    }

    public RectTransform Rect => Object.GetOrAdd<RectTransform>();

    protected abstract void Fill(FlatMesh mesh, Rect rect);

    /// <summary>Has the quads made anew before the next picture, because what the graphic shows has changed.</summary>
    public void SetVerticesDirty()
    {
        isStale = true;
        if (IsRunning)
            Object.Get<RectTransform>()?.Canvas?.Touch();
    }

    /// <summary>Tells whether a point, relative to the pivot, is part of the graphic.</summary>
    public virtual bool Hits(Vector2 point) => true;

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        SetVerticesDirty();
    }

    protected void ChangeLayout<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        SetVerticesDirty();
        if (IsRunning)
            LayoutPass.Request(Rect);
    }

    protected internal override void OnEnabled() => SetVerticesDirty();

    protected internal override void OnDisabled() => Object.Get<RectTransform>()?.Canvas?.Touch();

    protected internal override void OnCopied() => isStale = true;

    internal FlatMesh Mesh(RectTransform rect, UserInterface ui)
    {
        if (!isStale && filledRect == rect.Rect && generation == ui.Generation)
            return mesh;
        isStale = false;
        filledRect = rect.Rect;
        // Filling may empty a full atlas, and so spoil the quads just made. The older number makes them be filled
        // again.
        generation = ui.Generation;
        mesh.Clear();
        Fill(mesh, rect.Rect);
        for (var i = 0; i < Object.Behaviours.Count; i++)
            if (Object.Behaviours[i] is IMeshEffect effect && Object.Behaviours[i].IsRunning)
                effect.Change(mesh, rect.Rect);
        if (isGrey)
            foreach (ref var vertex in mesh.Vertices)
                vertex.Saturation = 0;
        mesh.Finish();
        return mesh;
    }
}
