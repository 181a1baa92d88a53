using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Physics;

/// <summary>A triangle of a mesh collider.</summary>
struct Triangle(Vector3 a, Vector3 b, Vector3 c)
{
    public Vector3 A = a,
        B = b,
        C = c;
    public Vector3 Normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));

    public const int SmoothCorner = 8;

    /// <summary>Bits for smooth edges and corners, on which a sliding body must not catch. Bit i is set if the surface
    /// continues flat or upwards beyond edge i. Bit 3 + i is set if that is so for all edges at corner i.</summary>
    public int Smooth;

    /// <summary>Index of the triangle in the original mesh.</summary>
    public int Key;

    public readonly Vector3 this[int corner] =>
        corner == 0 ? A
        : corner == 1 ? B
        : C;

    /// <summary>Whether a point is above or below the triangle, and not beside it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    readonly bool IsOver(Vector3 point) =>
        Vector3.Dot(Vector3.Cross(B - A, point - A), Normal) >= 0
        && Vector3.Dot(Vector3.Cross(C - B, point - B), Normal) >= 0
        && Vector3.Dot(Vector3.Cross(A - C, point - C), Normal) >= 0;

    /// <summary>The distance between a segment and the triangle, negative if the segment goes through. The normal
    /// points from the triangle to the segment. The surface normal is the same, but at a smooth edge it is that of the
    /// triangle.</summary>
    public readonly float Gap(Vector3 p0, Vector3 p1, out Vector3 point, out Vector3 normal, out Vector3 surface)
    {
        var s0 = Vector3.Dot(Normal, p0 - A);
        var s1 = Vector3.Dot(Normal, p1 - A);
        if (s0 * s1 > 0)
        {
            // If the end nearer to the plane is above the triangle, no other point is nearer.
            var (nearer, height) = MathF.Abs(s0) <= MathF.Abs(s1) ? (p0, s0) : (p1, s1);
            if (IsOver(nearer))
            {
                point = nearer - Normal * height;
                normal = surface = height > 0 ? Normal : -Normal;
                return MathF.Abs(height);
            }
        }
        else
        {
            var through = s0 == s1 ? p0 : p0 + (p1 - p0) * (s0 / (s0 - s1));
            if (IsOver(through))
            {
                point = through;
                var below = MathF.Min(s0, s1);
                var above = MathF.Max(s0, s1);
                normal = surface = -below <= above ? Normal : -Normal;
                return MathF.Max(below, -above);
            }
        }

        var best = float.PositiveInfinity;
        var from = p0;
        var to = A;
        var edge = -1;
        CheckEdge(p0, p1, A, B, 0, ref best, ref from, ref to, ref edge);
        CheckEdge(p0, p1, B, C, 1, ref best, ref from, ref to, ref edge);
        CheckEdge(p0, p1, C, A, 2, ref best, ref from, ref to, ref edge);
        CheckEnd(p0, s0, ref best, ref from, ref to, ref edge);
        CheckEnd(p1, s1, ref best, ref from, ref to, ref edge);
        point = to;
        var distance = MathF.Sqrt(best);
        var side = s0 + s1 >= 0 ? Normal : -Normal;
        normal = distance > 1e-6f ? (from - to) / distance : side;
        surface = edge < 0 || IsSmooth(edge, to) ? side : normal;
        return distance;
    }

    readonly bool IsSmooth(int edge, Vector3 point)
    {
        const float corner = 1e-8f;
        var next = edge == 2 ? 0 : edge + 1;
        if (Vector3.DistanceSquared(point, this[edge]) < corner)
            return (Smooth & SmoothCorner << edge) != 0;
        if (Vector3.DistanceSquared(point, this[next]) < corner)
            return (Smooth & SmoothCorner << next) != 0;
        return (Smooth >> edge & 1) != 0;
    }

    readonly void CheckEnd(Vector3 end, float height, ref float best, ref Vector3 from, ref Vector3 to, ref int edge)
    {
        if (height * height >= best || !IsOver(end))
            return;
        best = height * height;
        from = end;
        to = end - Normal * height;
        edge = -1;
    }

    static void CheckEdge(
        Vector3 p0,
        Vector3 p1,
        Vector3 q0,
        Vector3 q1,
        int number,
        ref float best,
        ref Vector3 from,
        ref Vector3 to,
        ref int edge
    )
    {
        Segments.Closest(p0, p1, q0, q1, out var p, out var q);
        var distance = Vector3.DistanceSquared(p, q);
        if (distance < best)
        {
            best = distance;
            from = p;
            to = q;
            edge = number;
        }
    }

    /// <summary>Whether a moving segment with a radius stays on one side of the triangle's plane, and so can't touch
    /// it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public readonly bool IsPassedBy(Vector3 p0, Vector3 p1, Vector3 delta, float radius)
    {
        var s0 = Vector3.Dot(Normal, p0 - A);
        var s1 = Vector3.Dot(Normal, p1 - A);
        var movement = Vector3.Dot(Normal, delta);
        var low = MathF.Min(s0, s1);
        var high = MathF.Max(s0, s1);
        return low + MathF.Min(movement, 0) > radius || high + MathF.Max(movement, 0) < -radius;
    }

    /// <summary>Finds where a ray hits the triangle, from either side.</summary>
    public readonly bool Ray(Vector3 start, Vector3 delta, out float fraction)
    {
        fraction = 0;
        var ab = B - A;
        var ac = C - A;
        var p = Vector3.Cross(delta, ac);
        var det = Vector3.Dot(ab, p);
        if (det == 0)
            return false;
        var inverse = 1 / det;
        var offset = start - A;
        var u = Vector3.Dot(offset, p) * inverse;
        if (!(u >= -1e-6f && u <= 1 + 1e-6f))
            return false;
        var q = Vector3.Cross(offset, ab);
        var v = Vector3.Dot(delta, q) * inverse;
        if (v < -1e-6f || u + v > 1 + 1e-6f)
            return false;
        fraction = Vector3.Dot(ac, q) * inverse;
        return fraction >= 0 && fraction <= 1;
    }
}

static class Segments
{
    /// <summary>The closest points of two segments, each of which may be a single point.</summary>
    public static void Closest(Vector3 p0, Vector3 p1, Vector3 q0, Vector3 q1, out Vector3 onP, out Vector3 onQ)
    {
        var d1 = p1 - p0;
        var d2 = q1 - q0;
        var r = p0 - q0;
        var a = d1.LengthSquared();
        var e = d2.LengthSquared();
        var f = Vector3.Dot(d2, r);
        float s,
            t;
        if (a <= 1e-12f)
        {
            s = 0;
            t = e <= 1e-12f ? 0 : Math.Clamp(f / e, 0, 1);
        }
        else
        {
            var c = Vector3.Dot(d1, r);
            if (e <= 1e-12f)
            {
                t = 0;
                s = Math.Clamp(-c / a, 0, 1);
            }
            else
            {
                var b = Vector3.Dot(d1, d2);
                var denominator = a * e - b * b;
                s = denominator > 1e-7f * a * e ? Math.Clamp((b * f - c * e) / denominator, 0, 1) : 0;
                t = (b * s + f) / e;
                if (t < 0)
                {
                    t = 0;
                    s = Math.Clamp(-c / a, 0, 1);
                }
                else if (t > 1)
                {
                    t = 1;
                    s = Math.Clamp((b - c) / a, 0, 1);
                }
            }
        }
        onP = p0 + d1 * s;
        onQ = q0 + d2 * t;
    }
}
