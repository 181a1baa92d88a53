/*
 * Draws a rectangle with a small texture that is generated from the gradient on the first fill and
 * kept until SetGradient drops it. A linear gradient needs a single row of pixels and gets its
 * angle by turning the texture coordinates; a radial one is computed as a square. GradientHelper
 * is independent of this and copies a profile's gradient to a GradientEffect, where null switches
 * the effect or its object off.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>A rectangle that is filled with a gradient, either linear at any angle or radial.</summary>
public sealed class GeneratedGradient : Graphic
{
    public enum GradientType
    {
        Linear,
        Radial,
    }

    public enum GradientResolution
    {
        k16 = 16,
        k32 = 32,
        k64 = 64,
        k128 = 128,
    }

    /// <summary>
    /// Resolution, RadialCenter and RadialZoom are read only when this is generated. After changing
    /// them, call SetGradient to have it made anew.
    /// </summary>
    Texture? _gradientTexture;

    public GradientType Type { get; set; }
    public Gradient Gradient { get; set; } = new([]);
    /// <summary>
    /// Pixels per side: k16 gives 16 x 1 for a linear gradient and 16 x 16 for a radial one.
    /// </summary>
    public GradientResolution Resolution { get; set; } = GradientResolution.k16;

    /// <summary>Angle of a linear gradient in degrees: 0 runs from left to right, 90 downwards.</summary>
    public float Angle { get; set; }
    public Vector2 RadialCenter { get; set; } = new(0.5f);
    public float RadialZoom { get; set; } = 1;

    public void SetGradient(Gradient gradient)
    {
        Gradient = gradient;
        _gradientTexture = null;
        SetVerticesDirty();
    }

    protected override void Fill(FlatMesh mesh, Rect rect)
    {
        mesh.Texture = _gradientTexture ??= Generate();
        var quad = mesh.Picture(rect, new Vector4(0, 1, 1, -1), Color);
        if (Type != GradientType.Linear)
            return;
        // Turning about the middle keeps the gradient centred in the rectangle. At 90 degrees U
        // becomes 1 - V, so the colours run along the height.
        var turn = Matrix3x2.CreateRotation(float.DegreesToRadians(Angle), new Vector2(0.5f));
        foreach (ref var vertex in quad)
            vertex.Uv = Vector2.Transform(vertex.Uv, turn);
    }

    Texture Generate()
    {
        var size = (int)Resolution;
        var rows = Type == GradientType.Linear ? 1 : size;
        var pixels = new byte[size * rows * 4];
        for (var i = 0; i < size * rows; i++)
        {
            // With a size of 16, pixel 35 is column 3 of row 2, which gives (0.1875, 0.125). The
            // last column lies at 15/16, not at 1.
            var position = new Vector2(i % size, i / size) / size;
            // The root of 2 makes the time 1 at the corner (0, 0) for a centred gradient with a
            // zoom of 1: the distance there is about 0.707.
            var time =
                Type == GradientType.Linear
                    ? position.X
                    : Vector2.Distance(position, RadialCenter) * RadialZoom * MathF.Sqrt(2);
            BitConverter.TryWriteBytes(pixels.AsSpan(i * 4), Gradient.At(time).Packed);
        }
        return new Texture(nameof(GeneratedGradient), size, rows, pixels);
    }
}

public static class GradientHelper
{
    /// <summary>Sets the effect's gradient. Without one the effect is disabled.</summary>
    public static void SetGradientAndEnable(this GradientEffect effect, Models.Profile.Gradient? gradient)
    {
        effect.Enabled = gradient != null;
        if (gradient != null)
            effect.SetGradient(gradient);
    }

    /// <summary>Sets the effect's gradient. Without one the effect's object is hidden.</summary>
    public static void SetGradientAndSetActive(this GradientEffect effect, Models.Profile.Gradient? gradient)
    {
        effect.Object.Active = gradient != null;
        if (gradient != null)
            effect.SetGradient(gradient);
    }

    public static void SetGradient(this GradientEffect effect, Models.Profile.Gradient gradient)
    {
        // The kind is converted by number, so both enums have to keep matching values.
        effect.Kind = (GradientKind)gradient.GradientType;
        // Replaces only the colours and keeps the other settings of the effect's gradient.
        effect.Gradient = effect.Gradient with { Colors = gradient.Colors };
    }
}
