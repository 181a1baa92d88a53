using System.Numerics;
using Engine.Maths;

namespace Engine.Splines;

/// <summary>A point that a spline goes through. The tangents are the offsets to the control points before and after it,
/// in the knot's own space.</summary>
public struct SplineKnot(Vector3 position, Vector3 tangentIn, Vector3 tangentOut, Quaternion rotation)
{
    public Vector3 Position = position;
    public Vector3 TangentIn = tangentIn;
    public Vector3 TangentOut = tangentOut;
    public Quaternion Rotation = rotation;

    internal readonly Vector3 ControlBefore => Position + Vector3.Transform(TangentIn, Rotation);
    internal readonly Vector3 ControlAfter => Position + Vector3.Transform(TangentOut, Rotation);
}

/// <summary>A smooth curve through knots in the world. A position on it is a number from 0 to 1, as a share of the
/// whole length. A spline never changes.</summary>
public sealed class Spline
{
    /// <summary>Number of pieces that each curve is divided into to measure its length.</summary>
    const int Pieces = 32;

    struct Curve
    {
        public Vector3 A,
            B,
            C,
            D;
        public Quaternion From,
            To;

        public readonly Vector3 Point(float u)
        {
            var v = 1 - u;
            return A * (v * v * v) + B * (3 * v * v * u) + C * (3 * v * u * u) + D * (u * u * u);
        }

        public readonly Vector3 Tangent(float u)
        {
            var v = 1 - u;
            return (B - A) * (3 * v * v) + (C - B) * (6 * v * u) + (D - C) * (3 * u * u);
        }

        public readonly Vector3 Bend(float u) => (C - 2 * B + A) * (6 * (1 - u)) + (D - 2 * C + B) * (6 * u);
    }

    readonly SplineKnot[] knots;
    readonly Curve[] curves;

    /// <summary>Points at equal parameter steps, <see cref="Pieces"/> for each curve and one at the end.
    /// <see cref="lengths"/> has the distance along the curve to each.</summary>
    readonly Vector3[] points;
    readonly float[] lengths;

    public Spline(ReadOnlySpan<SplineKnot> knots, bool closed, in Matrix4x4 toWorld)
    {
        this.knots = knots.ToArray();
        if (knots.IsEmpty)
            knots = new[] { default(SplineKnot) with { Rotation = Quaternion.Identity } };
        Closed = closed && knots.Length > 1;
        var turn = Matrix4x4.Decompose(toWorld, out _, out var rotation, out _) ? rotation : Quaternion.Identity;
        curves = new Curve[Math.Max(1, Closed ? knots.Length : knots.Length - 1)];
        for (var i = 0; i < curves.Length; i++)
        {
            ref readonly var from = ref knots[i];
            ref readonly var to = ref knots[(i + 1) % knots.Length];
            var alone = knots.Length == 1;
            curves[i] = new Curve
            {
                A = Vector3.Transform(from.Position, toWorld),
                B = Vector3.Transform(alone ? from.Position : from.ControlAfter, toWorld),
                C = Vector3.Transform(alone ? to.Position : to.ControlBefore, toWorld),
                D = Vector3.Transform(to.Position, toWorld),
                From = turn * from.Rotation,
                To = turn * to.Rotation,
            };
        }
        points = new Vector3[curves.Length * Pieces + 1];
        lengths = new float[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var (curve, u) =
                i == points.Length - 1 ? (curves.Length - 1, 1f) : (i / Pieces, i % Pieces / (float)Pieces);
            points[i] = curves[curve].Point(u);
            if (i == 0)
                continue;
            lengths[i] = lengths[i - 1] + LengthOf(curves[(i - 1) / Pieces], (i - 1) % Pieces / (float)Pieces);
        }
        Length = lengths[^1];
    }

    /// <summary>The knots that the spline was made from. Without any, the spline is a single point.</summary>
    public ReadOnlySpan<SplineKnot> Knots => knots;
    public float Length { get; }
    public bool Closed { get; }

    /// <summary>Returns the position, the tangent (not normalised) and the up direction at a share of the
    /// length.</summary>
    public void Evaluate(float t, out Vector3 position, out Vector3 tangent, out Vector3 up)
    {
        var (curve, u) = CurveAt(t);
        ref readonly var piece = ref curves[curve];
        position = piece.Point(u);
        tangent = TangentAt(piece, u);
        up = Vector3.Transform(Vector3.UnitY, Rotations.Slerp(piece.From, piece.To, u));
        if (tangent == Vector3.Zero)
            return;
        var upright = up - tangent * (Vector3.Dot(up, tangent) / tangent.LengthSquared());
        if (upright.LengthSquared() > 1e-8f)
            up = Vector3.Normalize(upright);
    }

    public Vector3 Tangent(float t)
    {
        var (curve, u) = CurveAt(t);
        return TangentAt(curves[curve], u);
    }

    /// <summary>Returns the distance from a point to the curve, the nearest point on it, and the share of the length
    /// there.</summary>
    public float Nearest(Vector3 point, out Vector3 nearest, out float t)
    {
        var best = float.PositiveInfinity;
        var index = 0;
        for (var i = 0; i < points.Length - 1; i++)
        {
            var segment = points[i + 1] - points[i];
            var length = segment.LengthSquared();
            var share = length > 0 ? Math.Clamp(Vector3.Dot(point - points[i], segment) / length, 0, 1) : 0;
            var distance = Vector3.DistanceSquared(point, points[i] + segment * share);
            if (distance < best)
            {
                best = distance;
                index = i;
            }
        }

        // Newton's method finds the exact point, beginning in the nearest piece. It may leave that piece by half its
        // length.
        ref readonly var curve = ref curves[index / Pieces];
        var from = index % Pieces / (float)Pieces;
        var piece = 1f / Pieces;
        var u = from + piece * 0.5f;
        for (var i = 0; i < 5; i++)
        {
            var offset = curve.Point(u) - point;
            var tangent = curve.Tangent(u);
            var slope = tangent.LengthSquared() + Vector3.Dot(offset, curve.Bend(u));
            if (!(slope > 1e-12f))
                break;
            u = Math.Clamp(
                u - Vector3.Dot(offset, tangent) / slope,
                MathF.Max(0, from - piece * 0.5f),
                MathF.Min(1, from + piece * 1.5f)
            );
        }
        nearest = curve.Point(u);
        t = ShareOf(index / Pieces, u);
        return Vector3.Distance(point, nearest);
    }

    /// <summary>Finds the curve, and the parameter on it, for a share of the length.</summary>
    (int curve, float u) CurveAt(float t)
    {
        var distance = Math.Clamp(t, 0, 1) * Length;
        var low = 0;
        var high = lengths.Length - 2;
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (lengths[middle] <= distance)
                low = middle;
            else
                high = middle - 1;
        }
        var size = lengths[low + 1] - lengths[low];
        var share = size > 0 ? Math.Clamp((distance - lengths[low]) / size, 0, 1) : 0;
        return (low / Pieces, (low % Pieces + share) / Pieces);
    }

    /// <summary>Converts a parameter on a curve to a share of the whole length.</summary>
    float ShareOf(int curve, float u)
    {
        if (Length <= 0)
            return 0;
        var position = u * Pieces;
        var piece = Math.Min((int)position, Pieces - 1);
        var first = curve * Pieces + piece;
        return Math.Clamp((lengths[first] + (lengths[first + 1] - lengths[first]) * (position - piece)) / Length, 0, 1);
    }

    /// <summary>The tangent of a curve. At a knot without a tangent, it is taken slightly beside the knot.</summary>
    static Vector3 TangentAt(in Curve curve, float u)
    {
        var tangent = curve.Tangent(u);
        return tangent.LengthSquared() > 1e-10f ? tangent : curve.Tangent(Math.Clamp(u, 0.001f, 0.999f));
    }

    /// <summary>The length of a piece, by Gauss' rule with three points.</summary>
    static float LengthOf(in Curve curve, float from)
    {
        const float middle = 0.5f / Pieces,
            offset = 0.7745967f * middle;
        return middle / 9 * (5 * Speed(curve, -offset) + 8 * Speed(curve, 0) + 5 * Speed(curve, offset));

        float Speed(in Curve on, float aside) => on.Tangent(from + middle + aside).Length();
    }
}
