using System.Numerics;
using Engine.Maths;

namespace Engine.Animation;

/// <summary>Two bones that a hinge joins, such as an arm or a leg, in their rest pose. They can be bent so that their
/// end reaches a point.</summary>
/// <param name="Upper">Offset from the start of the first bone to the hinge.</param>
/// <param name="Lower">Offset from the hinge to the end.</param>
/// <param name="Hinge">The direction in which the hinge points when it bends.</param>
public readonly record struct TwoBones(Vector3 Upper, Vector3 Lower, Vector3 Hinge)
{
    /// <summary>The greatest reach as a share of the length. A limb is never quite straight, since it would snap on the
    /// last bit.</summary>
    const float Longest = 0.985f;

    public float Length => Upper.Length() + Lower.Length();

    /// <summary>Returns the rotations of both bones with which the end has the given offset from the start.</summary>
    /// <param name="hinge">The direction in which the hinge should point.</param>
    public (Quaternion upper, Quaternion lower) Reach(Vector3 offset, Vector3 hinge)
    {
        var a = Upper.Length();
        var b = Lower.Length();
        var distance = Math.Clamp(offset.Length(), MathF.Abs(a - b) + 0.01f * (a + b), (a + b) * Longest);
        var along = offset.LengthSquared() > 1e-9f ? Vector3.Normalize(offset) : Vector3.Normalize(Upper);
        var side = hinge - along * Vector3.Dot(hinge, along);
        side =
            side.LengthSquared() > 1e-9f
                ? Vector3.Normalize(side)
                : Vector3.Normalize(Vector3.Cross(along, Vector3.UnitX));
        var ahead = (a * a - b * b + distance * distance) / (2 * distance);
        var middle = along * ahead + side * MathF.Sqrt(MathF.Max(0, a * a - ahead * ahead));
        // Both bones turn around the same axis, so that neither twists.
        var axis = Vector3.Cross(along, side);
        var restAxis = Vector3.Cross(Upper + Lower, Hinge);
        return (Onto(Upper, middle), Onto(Lower, along * distance - middle));

        Quaternion Onto(Vector3 rest, Vector3 wanted) =>
            Rotations.Look(wanted, axis) * Quaternion.Inverse(Rotations.Look(rest, restAxis));
    }

    /// <summary>The direction in which the hinge points when the limb is swung towards an offset without a
    /// twist.</summary>
    public Vector3 HingeFor(Vector3 offset)
    {
        var from = Vector3.Normalize(Upper + Lower);
        var to = Vector3.Normalize(offset);
        var cosine = Vector3.Dot(from, to);
        if (cosine < -0.999f)
            return Hinge;
        var swing = Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + cosine));
        return Vector3.Transform(Hinge, swing);
    }
}
