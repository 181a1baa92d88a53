using System.Numerics;

namespace Kestro.Maths;

/// <summary>Geometry of segments and capsules in a plane. A capsule is a segment with a radius. A line is (x, y, z)
/// with x·X + y·Y + z = 0. The value at a point is its distance from the line, positive to the left of the line's
/// direction.</summary>
public static partial class Vector2D
{
    public static Vector3 CreateEquationLine(Vector2 pointA, Vector2 pointB)
    {
        var along = pointB - pointA;
        var normal = new Vector2(-along.Y, along.X) / along.Length();
        return new Vector3(normal, -Vector2.Dot(normal, pointA));
    }

    static float DistanceTo(this Vector2 point, Vector3 line) => line.X * point.X + line.Y * point.Y + line.Z;

    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Returns the nearest point on the infinite line through a and b.</summary>
    public static Vector2 GetProjection(Vector2 a, Vector2 b, Vector2 p)
    {
        var along = b - a;
        var length = along.LengthSquared();
        return length == 0 ? a : a + along * (Vector2.Dot(along, p - a) / length);
    }

    /// <summary>Returns whether the bounding boxes of two shapes are further apart than
    /// <paramref name="reach"/>.</summary>
    public static bool CheckNotIntesectRectangles(
        ref Vector2 a1,
        ref Vector2 a2,
        ref Vector2 b1,
        ref Vector2 b2,
        float reach
    ) => Apart(Vector2.Min(a1, a2), Vector2.Max(a1, a2), b1, b2, reach);

    /// <inheritdoc cref="CheckNotIntesectRectangles(ref Vector2, ref Vector2, ref Vector2, ref Vector2, float)"/>
    public static bool CheckNotIntesectRectangles(
        ref Vector2 a1,
        ref Vector2 a2,
        ref Vector2 a3,
        ref Vector2 a4,
        ref Vector2 b1,
        ref Vector2 b2,
        float reach
    ) =>
        Apart(
            Vector2.Min(Vector2.Min(a1, a2), Vector2.Min(a3, a4)),
            Vector2.Max(Vector2.Max(a1, a2), Vector2.Max(a3, a4)),
            b1,
            b2,
            reach
        );

    static bool Apart(Vector2 least, Vector2 most, Vector2 b1, Vector2 b2, float reach)
    {
        var otherLeast = Vector2.Min(b1, b2);
        var otherMost = Vector2.Max(b1, b2);
        return most.X + reach < otherLeast.X
            || otherMost.X < least.X - reach
            || most.Y + reach < otherLeast.Y
            || otherMost.Y < least.Y - reach;
    }

    /// <summary>Returns whether a point lies in a convex quadrilateral. Its corners must be in order, in either
    /// direction.</summary>
    public static bool IsPolygonContainPoint(Vector2 point, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3)
    {
        var left = IsLeft(p0, p1);
        return left == IsLeft(p1, p2) && left == IsLeft(p2, p3) && left == IsLeft(p3, p0);

        bool IsLeft(Vector2 from, Vector2 to) => Cross(to - from, point - from) > 0;
    }

    /// <summary>Finds the intersection of two segments. Segments without length don't intersect anything.</summary>
    public static bool GetIntersectPoint2D(Vector2 A, Vector2 B, Vector2 C, Vector2 D, ref Vector2 result)
    {
        if (A == B || C == D)
            return false;
        var ab = B - A;
        var cd = D - C;
        var ca = A - C;
        var den = Cross(ab, cd);
        var ns = Cross(ab, ca);
        var nt = Cross(cd, ca);
        if (den == 0)
        {
            if ((ns != 0 && nt != 0) || Apart(Vector2.Min(A, B), Vector2.Max(A, B), C, D, 0))
                return false;
            result = MiddleOfOverlap(A, B, C, D);
            return true;
        }
        var t = nt / den;
        var s = ns / den;
        if (t is not (>= 0 and <= 1) || s is not (>= 0 and <= 1))
            return false;
        result = A + t * ab;
        return true;
    }

    static Vector2 MiddleOfOverlap(Vector2 A, Vector2 B, Vector2 C, Vector2 D)
    {
        var along = B - A;
        var c = Vector2.Dot(C - A, along) / along.LengthSquared();
        var d = Vector2.Dot(D - A, along) / along.LengthSquared();
        return A + along * ((Math.Max(0, Math.Min(c, d)) + Math.Min(1, Math.Max(c, d))) / 2);
    }

    /// <summary>Returns whether a point is within reach of a segment. The segment's line and the point's distance from
    /// it must be given.</summary>
    public static bool IsDistanceStrike(
        float distance,
        float Reach,
        Vector3 equation,
        Vector2 point,
        ref Vector2 basePoint,
        Vector2 start,
        Vector2 end
    )
    {
        if (!(MathF.Abs(distance) <= Reach))
            return false;
        basePoint = point - distance * new Vector2(equation.X, equation.Y);
        return !Apart(Vector2.Min(start, end), Vector2.Max(start, end), basePoint, basePoint, 0)
            || Vector2.DistanceSquared(point, start) <= Reach * Reach
            || Vector2.DistanceSquared(point, end) <= Reach * Reach;
    }
}
