using System.Numerics;

namespace Engine.Modeling;

/// <summary>A solid described by its distance: below 0 inside, above 0 outside, in metres.</summary>
public abstract record Shape
{
    /// <summary>Where the shape is surely empty space beyond this sphere, so that far points need no exact distance.</summary>
    public Vector3 Center;
    public float Reach;

    public abstract float Distance(Vector3 point);

    protected static Vector3 Max(Vector3 value, float least) => Vector3.Max(value, new Vector3(least));
}

/// <summary>An egg or pancake: a ball with three half sizes, turned.</summary>
public sealed record Ball(Vector3 At, Vector3 Size, Quaternion Turn) : Shape
{
    readonly Quaternion back = Quaternion.Conjugate(Turn);

    public override float Distance(Vector3 point)
    {
        var local = Vector3.Transform(point - At, back);
        var outer = (local / Size).Length();
        var slope = (local / (Size * Size)).Length();
        return slope < 1e-6f ? -MathF.Min(Size.X, MathF.Min(Size.Y, Size.Z)) : outer * (outer - 1) / slope;
    }
}

/// <summary>A limb: two balls and all between them.</summary>
public sealed record Limb(Vector3 From, Vector3 To, float FromRadius, float ToRadius) : Shape
{
    public override float Distance(Vector3 point)
    {
        var along = To - From;
        var t = Math.Clamp(Vector3.Dot(point - From, along) / MathF.Max(along.LengthSquared(), 1e-8f), 0, 1);
        return (point - From - along * t).Length() - (FromRadius + (ToRadius - FromRadius) * t);
    }
}

/// <summary>A box with round edges; its sizes are half sizes, and may taper towards the top.</summary>
public sealed record Block(Vector3 At, Vector3 Size, float Round, float Taper, Quaternion Turn) : Shape
{
    readonly Quaternion back = Quaternion.Conjugate(Turn);

    public override float Distance(Vector3 point)
    {
        var local = Vector3.Transform(point - At, back);
        var narrow = 1 - Taper * Math.Clamp((local.Y + Size.Y) / (2 * Size.Y), 0, 1);
        var q = Vector3.Abs(local) - (Size * new Vector3(narrow, 1, narrow) - new Vector3(Round));
        return (Max(q, 0).Length() + MathF.Min(MathF.Max(q.X, MathF.Max(q.Y, q.Z)), 0) - Round) * (Taper > 0 ? 0.8f : 1);
    }
}

/// <summary>A ring around its own Y axis.</summary>
public sealed record Ring(Vector3 At, float Radius, float Thickness, float Height, Quaternion Turn) : Shape
{
    readonly Quaternion back = Quaternion.Conjugate(Turn);

    public override float Distance(Vector3 point)
    {
        var local = Vector3.Transform(point - At, back);
        var around = MathF.Sqrt(local.X * local.X + local.Z * local.Z) - Radius;
        var up = local.Y * Thickness / MathF.Max(Height, 1e-4f);
        return (MathF.Sqrt(around * around + up * up) - Thickness) * MathF.Min(1, Height / Thickness);
    }
}

/// <summary>A cylinder or cone along its own Y axis, with round edges.</summary>
public sealed record Drum(Vector3 At, float BottomRadius, float TopRadius, float Height, float Round, Quaternion Turn) : Shape
{
    readonly Quaternion back = Quaternion.Conjugate(Turn);

    public override float Distance(Vector3 point)
    {
        var local = Vector3.Transform(point - At, back);
        var t = Math.Clamp(local.Y / Height + 0.5f, 0, 1);
        var slant = (BottomRadius - TopRadius) / Height;
        var side = (MathF.Sqrt(local.X * local.X + local.Z * local.Z) - (BottomRadius + (TopRadius - BottomRadius) * t) + Round) / MathF.Sqrt(1 + slant * slant);
        var cap = MathF.Abs(local.Y) - Height / 2 + Round;
        var (outX, outY) = (MathF.Max(side, 0), MathF.Max(cap, 0));
        return MathF.Min(MathF.Max(side, cap), 0) + MathF.Sqrt(outX * outX + outY * outY) - Round;
    }
}
