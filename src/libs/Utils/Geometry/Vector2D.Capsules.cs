using System.Numerics;

namespace Kestro.Maths;

public static partial class Vector2D
{
    /// <summary>Whether two capsules touch. The results are the nearest points of the two segments that were
    /// found.</summary>
    public static bool GetIntersectOfCapsulesPoint2D(
        Vector2 edge2Start,
        Vector2 edge2End,
        float radiusA,
        Vector2 edge1Start,
        Vector2 edge1End,
        float radiusB,
        ref Vector2 resultA,
        ref Vector2 resultB
    )
    {
        var reach = radiusA + radiusB;
        if (CheckNotIntesectRectangles(ref edge2Start, ref edge2End, ref edge1Start, ref edge1End, reach))
            return false;
        if (reach == 0)
            return Meet(edge1Start, edge1End, edge2Start, edge2End, ref resultA, ref resultB);
        var line1 = CreateEquationLine(edge1Start, edge1End);
        var line2 = CreateEquationLine(edge2Start, edge2End);
        var d1 = edge2Start.DistanceTo(line1);
        var d2 = edge2End.DistanceTo(line1);
        var d3 = edge1Start.DistanceTo(line2);
        var d4 = edge1End.DistanceTo(line2);
        if (Beyond(d1, d2, reach) || Beyond(d3, d4, reach))
            return false;
        if (d1 * d2 < 0 && d3 * d4 < 0)
        {
            resultA = resultB = Vector2.Lerp(edge1Start, edge1End, d3 / (d3 - d4));
            return true;
        }
        return Strikes(edge2Start, d1, reach, line1, edge1Start, edge1End, ref resultA, ref resultB)
            || Strikes(edge2End, d2, reach, line1, edge1Start, edge1End, ref resultA, ref resultB)
            || Strikes(edge1Start, d3, reach, line2, edge2Start, edge2End, ref resultB, ref resultA)
            || Strikes(edge1End, d4, reach, line2, edge2Start, edge2End, ref resultB, ref resultA);
    }

    /// <summary>The same for four corners in order, grown by a radius, and a capsule.</summary>
    public static bool GetIntersectOfCapsulesPoint2D(
        Vector2 edge20,
        Vector2 edge21,
        Vector2 edge22,
        Vector2 edge23,
        float radiusA,
        Vector2 edge1Start,
        Vector2 edge1End,
        float radiusB,
        ref Vector2 resultA,
        ref Vector2 resultB
    )
    {
        var reach = radiusA + radiusB;
        if (
            CheckNotIntesectRectangles(
                ref edge20,
                ref edge21,
                ref edge22,
                ref edge23,
                ref edge1Start,
                ref edge1End,
                reach
            )
        )
            return false;
        if (
            IsPolygonContainPoint(edge1Start, edge20, edge21, edge22, edge23)
            || IsPolygonContainPoint(edge1End, edge20, edge21, edge22, edge23)
        )
        {
            resultA = resultB = GetProjection(edge20, edge21, (edge1Start + edge1End) / 2);
            return true;
        }
        ReadOnlySpan<Vector2> corners = [edge20, edge21, edge22, edge23];
        var touches = false;
        for (var i = 0; i < corners.Length && !touches; i++)
        {
            var from = corners[i];
            var to = corners[(i + 1) % corners.Length];
            touches =
                reach == 0
                    ? Meet(edge1Start, edge1End, from, to, ref resultA, ref resultB)
                    : GetIntersectOfCapsulesPoint2D(
                        from,
                        to,
                        radiusA,
                        edge1Start,
                        edge1End,
                        radiusB,
                        ref resultA,
                        ref resultB
                    );
        }
        return touches;
    }

    static bool Meet(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2, ref Vector2 resultA, ref Vector2 resultB)
    {
        if (!GetIntersectPoint2D(a1, a2, b1, b2, ref resultA))
            return false;
        resultB = resultA;
        return true;
    }

    /// <summary>Both ends on one side, out of reach.</summary>
    static bool Beyond(float start, float end, float reach) =>
        start * end >= 0 && reach < MathF.Abs(start) && reach < MathF.Abs(end);

    static bool Strikes(
        Vector2 point,
        float distance,
        float reach,
        Vector3 line,
        Vector2 start,
        Vector2 end,
        ref Vector2 own,
        ref Vector2 foot
    )
    {
        if (!IsDistanceStrike(distance, reach, line, point, ref foot, start, end))
            return false;
        own = point;
        return true;
    }
}
