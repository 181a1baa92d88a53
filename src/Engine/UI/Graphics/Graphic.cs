using System.Numerics;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>The quads of one graphic, around the pivot of its rectangle.</summary>
public sealed class FlatMesh
{
    FlatVertex[] vertices = new FlatVertex[4];

    public int Count { get; private set; }
    public Span<FlatVertex> Vertices => vertices.AsSpan(0, Count);

    /// <summary>Needed by quads of the kind <see cref="FlatKind.Picture"/>.</summary>
    public Texture? Texture { get; set; }
    public Rect Bounds { get; private set; }
    internal FlatNeeds Needs { get; private set; }

    public void Clear()
    {
        Count = 0;
        Texture = null;
    }

    /// <summary>Four more vertices: lower left, upper left, upper right, lower right.</summary>
    public Span<FlatVertex> Quad(Rect place, Color color, FlatKind kind = FlatKind.Shape)
    {
        var quad = Quad();
        quad[0].Position = place.Min;
        quad[1].Position = new Vector2(place.Min.X, place.Max.Y);
        quad[2].Position = place.Max;
        quad[3].Position = new Vector2(place.Max.X, place.Min.Y);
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

    /// <summary>A plain triangle, as a quad whose last two corners are one.</summary>
    public Span<FlatVertex> Triangle(Vector2 a, Vector2 b, Vector2 c, Color color, FlatKind kind = FlatKind.Shape)
    {
        var quad = Quad(default, color, kind);
        quad[0].Position = a;
        quad[1].Position = b;
        quad[2].Position = c;
        quad[3].Position = c;
        return quad;
    }

    /// <summary>A rectangle with round corners. With softness its edge runs out by that much, as a shadow does.</summary>
    public Span<FlatVertex> Shape(
        Rect place,
        Color color,
        float radius = 0,
        float border = 0,
        Color borderColor = default,
        float softness = 0
    ) =>
        radius <= 0 && border <= 0 && softness <= 0
            ? Quad(place, color)
            : Shape(place.Shrink(-softness - 1), place, color, radius, border, borderColor, softness);

    /// <summary>The same but for a hole, which something else covers.</summary>
    public void ShapeAround(Rect hole, Rect place, Color color, float radius, float softness = 0)
    {
        var all = place.Shrink(-softness - 1);
        if (hole.Size.X < 60 || hole.Size.Y < 60)
        {
            Shape(all, place, color, radius, softness: softness);
            return;
        }
        Shape(Rect.Between(all.Min, new Vector2(all.Max.X, hole.Min.Y)), place, color, radius, softness: softness);
        if (all.Max.Y > hole.Max.Y)
            Shape(Rect.Between(new Vector2(all.Min.X, hole.Max.Y), all.Max), place, color, radius, softness: softness);
        Shape(
            Rect.Between(new Vector2(all.Min.X, hole.Min.Y), new Vector2(hole.Min.X, hole.Max.Y)),
            place,
            color,
            radius,
            softness: softness
        );
        Shape(
            Rect.Between(new Vector2(hole.Max.X, hole.Min.Y), new Vector2(all.Max.X, hole.Max.Y)),
            place,
            color,
            radius,
            softness: softness
        );
    }

    Span<FlatVertex> Shape(
        Rect part,
        Rect place,
        Color color,
        float radius,
        float border = 0,
        Color borderColor = default,
        float softness = 0
    )
    {
        var (middle, half) = (place.Center, place.Size / 2);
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

    /// <summary>Part of a texture: left, top, width and height as shares.</summary>
    public Span<FlatVertex> Picture(Rect place, Vector4 source, Color color)
    {
        var quad = Quad(place, color, FlatKind.Picture);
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

/// <summary>Changes the quads of the graphic on the same object after they were filled.</summary>
public interface IMeshEffect
{
    void Change(FlatMesh mesh, Rect rect);
}

/// <summary>Something that shows on a canvas. Its quads are filled anew only when it, its size or its texture
/// changed.</summary>
public abstract class Graphic : SceneBehaviour
{
    readonly FlatMesh mesh = new();
    Color color = Color.White;
    Material? material;
    bool isStale = true,
        isGrey,
        addsLight;
    Rect filled;
    int generation = -1;

    public Color Color
    {
        get => color;
        set => Change(ref color, value);
    }

    /// <summary>Shown without colours, as what can't be had yet.</summary>
    public bool IsGrey
    {
        get => isGrey;
        set => Change(ref isGrey, value);
    }

    /// <summary>Whether pointers find it.</summary>
    public bool CatchesPointer { get; set; } = true;

    /// <summary>Makes the part that pointers find smaller: left, bottom, right, top; negative values widen it.</summary>
    public Vector4 HitPadding { get; set; }

    /// <summary>Brightens what lies below instead of covering it.</summary>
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

    /// <summary>What it shows has changed.</summary>
    public void SetVerticesDirty()
    {
        isStale = true;
        if (IsRunning)
            Object.Get<RectTransform>()?.Canvas?.Touch();
    }

    /// <summary>Whether a point of its own space is part of it.</summary>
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
        if (!isStale && filled == rect.Rect && generation == ui.Generation)
            return mesh;
        isStale = false;
        filled = rect.Rect;
        // An atlas that is emptied while this fills makes what it has filled void, and then it must fill again.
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
