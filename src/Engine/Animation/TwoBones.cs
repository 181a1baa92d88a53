using System.Numerics;
using Engine.Maths;

namespace Engine.Animation;

/// <summary>Two bones joined by a hinge, an arm or a leg, as they stand at rest: bends them so that their end reaches a
/// point.</summary>
/// <param name="Upper">From the start of the first bone to the hinge, at rest.</param>
/// <param name="Lower">From the hinge to the end, at rest.</param>
/// <param name="Hinge">Where the hinge points when it bends, at rest.</param>
public readonly record struct TwoBones(Vector3 Upper, Vector3 Lower, Vector3 Hinge)
{
    /// <summary>A limb is never drawn out quite straight: the last of the way would snap.</summary>
    const float Longest = 0.985f;

    public float Length => Upper.Length() + Lower.Length();

    /// <summary>The rotations of both bones, in the space in which the way to the end is given.</summary>
    /// <param name="hinge">Where the hinge shall point.</param>
    public (Quaternion upper, Quaternion lower) Reach(Vector3 way, Vector3 hinge)
    {
        var (a, b) = (Upper.Length(), Lower.Length());
        var distance = Math.Clamp(way.Length(), MathF.Abs(a - b) + 0.01f * (a + b), (a + b) * Longest);
        var along = way.LengthSquared() > 1e-9f ? Vector3.Normalize(way) : Vector3.Normalize(Upper);
        var side = hinge - along * Vector3.Dot(hinge, along);
        side =
            side.LengthSquared() > 1e-9f
                ? Vector3.Normalize(side)
                : Vector3.Normalize(Vector3.Cross(along, Vector3.UnitX));
        var ahead = (a * a - b * b + distance * distance) / (2 * distance);
        var middle = along * ahead + side * MathF.Sqrt(MathF.Max(0, a * a - ahead * ahead));
        // Both bones turn about the same axis, so that neither twists.
        var axis = Vector3.Cross(along, side);
        var restAxis = Vector3.Cross(Upper + Lower, Hinge);
        return (Onto(Upper, middle), Onto(Lower, along * distance - middle));

        Quaternion Onto(Vector3 rest, Vector3 wanted) =>
            Rotations.Look(wanted, axis) * Quaternion.Inverse(Rotations.Look(rest, restAxis));
    }

    /// <summary>Where the hinge points when the limb is swung to a direction without a twist.</summary>
    public Vector3 HingeFor(Vector3 way)
    {
        var from = Vector3.Normalize(Upper + Lower);
        var to = Vector3.Normalize(way);
        var cosine = Vector3.Dot(from, to);
        if (cosine < -0.999f)
            return Hinge;
        var swing = Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + cosine));
        return Vector3.Transform(Hinge, swing);
    }
}
