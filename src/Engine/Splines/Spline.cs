using System.Numerics;
using Engine.Maths;

namespace Engine.Splines;

/// <summary>A point that a spline goes through. The tangents are offsets to the control points before and after it, in
/// the knot's own frame.</summary>
public struct SplineKnot(Vector3 position, Vector3 tangentIn, Vector3 tangentOut, Quaternion rotation)
{
    public Vector3 Position = position;
    public Vector3 TangentIn = tangentIn;
    public Vector3 TangentOut = tangentOut;
    public Quaternion Rotation = rotation;

    internal readonly Vector3 ControlBefore => Position + Vector3.Transform(TangentIn, Rotation);
    internal readonly Vector3 ControlAfter => Position + Vector3.Transform(TangentOut, Rotation);
}

/// <summary>A smooth curve in the world through knots. A place on it is a number from 0 to 1: the share of the whole
/// length. Never changes once it is built.</summary>
public sealed class Spline
{
    /// <summary>Pieces of each curve that are measured beforehand.</summary>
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

    /// <summary>Points at even parameters, <see cref="Pieces"/> a curve and one at the end, and the way up to
    /// each.</summary>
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

    /// <summary>The knots as they were given. Without any, the spline is a point.</summary>
    public ReadOnlySpan<SplineKnot> Knots => knots;
    public float Length { get; }
    public bool Closed { get; }

    /// <summary>Position, tangent (not normalised) and up at a place.</summary>
    public void Evaluate(float t, out Vector3 position, out Vector3 tangent, out Vector3 up)
    {
        var (curve, u) = At(t);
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
        var (curve, u) = At(t);
        return TangentAt(curves[curve], u);
    }

    /// <summary>The distance from a point to the curve, the nearest point on it and its place.</summary>
    public float Nearest(Vector3 point, out Vector3 nearest, out float t)
    {
        var (best, index) = (float.PositiveInfinity, 0);
        for (var i = 0; i < points.Length - 1; i++)
        {
            var way = points[i + 1] - points[i];
            var length = way.LengthSquared();
            var share = length > 0 ? Math.Clamp(Vector3.Dot(point - points[i], way) / length, 0, 1) : 0;
            var distance = Vector3.DistanceSquared(point, points[i] + way * share);
            if (distance < best)
            {
                best = distance;
                index = i;
            }
        }

        // From the nearest piece on, a few steps of Newton's method; a piece may be left by half its length.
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
        t = PlaceOf(index / Pieces, u);
        return Vector3.Distance(point, nearest);
    }

    /// <summary>The curve and the parameter on it that a place stands for.</summary>
    (int curve, float u) At(float t)
    {
        var way = Math.Clamp(t, 0, 1) * Length;
        var (low, high) = (0, lengths.Length - 2);
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (lengths[middle] <= way)
                low = middle;
            else
                high = middle - 1;
        }
        var size = lengths[low + 1] - lengths[low];
        var share = size > 0 ? Math.Clamp((way - lengths[low]) / size, 0, 1) : 0;
        return (low / Pieces, (low % Pieces + share) / Pieces);
    }

    float PlaceOf(int curve, float u)
    {
        if (Length <= 0)
            return 0;
        var at = u * Pieces;
        var piece = Math.Min((int)at, Pieces - 1);
        var first = curve * Pieces + piece;
        return Math.Clamp((lengths[first] + (lengths[first + 1] - lengths[first]) * (at - piece)) / Length, 0, 1);
    }

    /// <summary>Where a knot has no tangent of its own the curve still leads somewhere.</summary>
    static Vector3 TangentAt(in Curve curve, float u)
    {
        var tangent = curve.Tangent(u);
        return tangent.LengthSquared() > 1e-10f ? tangent : curve.Tangent(Math.Clamp(u, 0.001f, 0.999f));
    }

    /// <summary>Length of one piece, by Gauss' rule with three points.</summary>
    static float LengthOf(in Curve curve, float from)
    {
        const float middle = 0.5f / Pieces,
            offset = 0.7745967f * middle;
        return middle / 9 * (5 * Speed(curve, -offset) + 8 * Speed(curve, 0) + 5 * Speed(curve, offset));

        float Speed(in Curve on, float aside) => on.Tangent(from + middle + aside).Length();
    }
}
