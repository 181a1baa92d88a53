using System.Numerics;
using Engine.Rendering;

namespace Engine.UI;

/// <summary>A panel with round corners, sharp at every size. It can have a shadow, a thick edge below its face, a
/// vertical gradient, a shine on its upper half, and a border.</summary>
public class Box : Graphic
{
    Color? bottom,
        edge;
    Color border = Color.White,
        shadow = new(0.05f, 0.05f, 0.25f, 0.35f);
    float radius = 16,
        borderWidth,
        depth,
        shine,
        shadowSize,
        sink;
    Vector2 shadowOffset = new(0, -4);

    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    /// <summary>Colour at the bottom of the face, for a gradient from <see cref="Graphic.Color"/>; null for one
    /// colour.</summary>
    public Color? Bottom
    {
        get => bottom;
        set => Change(ref bottom, value);
    }
    public float Border
    {
        get => borderWidth;
        set => Change(ref borderWidth, value);
    }
    public Color BorderColor
    {
        get => border;
        set => Change(ref border, value);
    }

    /// <summary>Height of the edge below the face, which makes the box look like a thick key.</summary>
    public float Depth
    {
        get => depth;
        set => Change(ref depth, value);
    }

    /// <summary>Colour of the edge; a darker tone of the face when null.</summary>
    public Color? Edge
    {
        get => edge;
        set => Change(ref edge, value);
    }

    /// <summary>How far the face is pressed into its edge, 0 to 1.</summary>
    public float Sink
    {
        get => sink;
        set => Change(ref sink, value);
    }

    /// <summary>Strength of the light patch on the upper half.</summary>
    public float Shine
    {
        get => shine;
        set => Change(ref shine, value);
    }

    /// <summary>How far the shadow reaches beyond the box; 0 for none.</summary>
    public float Shadow
    {
        get => shadowSize;
        set => Change(ref shadowSize, value);
    }
    public Color ShadowColor
    {
        get => shadow;
        set => Change(ref shadow, value);
    }
    public Vector2 ShadowOffset
    {
        get => shadowOffset;
        set => Change(ref shadowOffset, value);
    }

    protected override void Fill(FlatMesh mesh, Rect rect)
    {
        var low = bottom ?? Color;
        var down = depth * sink;
        var face = rect.Shrink(new Vector4(0, depth - down, 0, down));
        // The parts of shadow and edge that the face hides are not painted.
        var hidden = Color.A < 1 || low.A < 1 ? default : face.Shrink(radius * 0.3f + 2);
        if (shadowSize > 0)
            mesh.ShapeAround(hidden, rect with { Min = rect.Min + shadowOffset }, shadow, radius, shadowSize);
        if (depth > 0)
            mesh.ShapeAround(hidden, rect.Shrink(new Vector4(0, 0, 0, down)), edge ?? low.Darker(0.32f), radius);
        var quad = mesh.Shape(face, Color, radius, borderWidth, border);
        if (bottom != null)
        {
            quad[0].Color = low.Packed;
            quad[3].Color = low.Packed;
        }
        if (shine <= 0)
            return;
        var inset = borderWidth + MathF.Min(face.Size.X, face.Size.Y) * 0.07f;
        var patch = face.Shrink(new Vector4(inset, face.Size.Y * 0.52f, inset, inset));
        var light = mesh.Shape(patch, Color.White.WithAlpha(shine), MathF.Max(2, radius - inset));
        light[0].Color = light[3].Color = Color.White.WithAlpha(shine * 0.35f).Packed;
    }

    /// <summary>Tells whether a point is within the box; what the round corners cut off is not.</summary>
    public override bool Hits(Vector2 point)
    {
        var rect = Rect.Rect;
        var cornerRadius = MathF.Min(radius, MathF.Min(rect.Size.X, rect.Size.Y) / 2);
        var beyond = Vector2.Max(
            Vector2.Abs(point - rect.Center) - rect.Size / 2 + new Vector2(cornerRadius),
            Vector2.Zero
        );
        return beyond.Length() <= cornerRadius + 1;
    }
}
