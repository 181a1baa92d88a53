/*
 * Tests capsules against each other and against rounded quadrilaterals. Bounding boxes reject
 * distant shapes first; then the signed distances of each segment's ends from the other's line are
 * compared with reach, the sum of the radii. The quadrilateral test looks for an end inside, then
 * tests the sides one by one. resultA belongs to the shape with radiusA and resultB to edge1. Use
 * them only after a true result, since a failed test may have written to them.
 */
using System.Numerics;

namespace Kestro.Maths;

public static partial class Vector2D
{
    /// <summary>Returns whether two capsules touch, and the nearest points of their segments.</summary>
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
            return SegmentsMeet(edge1Start, edge1End, edge2Start, edge2End, ref resultA, ref resultB);
        // The line of a segment without length consists of NaN. Distances from it fail the
        // comparisons below, so a hit can come only from its ends, measured against the other
        // line.
        var line1 = CreateEquationLine(edge1Start, edge1End);
        var line2 = CreateEquationLine(edge2Start, edge2End);
        var d1 = edge2Start.DistanceTo(line1);
        var d2 = edge2End.DistanceTo(line1);
        var d3 = edge1Start.DistanceTo(line2);
        var d4 = edge1End.DistanceTo(line2);
        // A segment whose ends are both out of reach on one side of a line can't touch anything on
        // that line.
        if (IsOutOfReach(d1, d2, reach) || IsOutOfReach(d3, d4, reach))
            return false;
        // Each segment has its ends on opposite sides of the other's line, so they cross. With d3
        // = 1 and d4 = -3, the crossing is at 1 / (1 + 3) = 0.25 of edge1.
        if (d1 * d2 < 0 && d3 * d4 < 0)
        {
            resultA = resultB = Vector2.Lerp(edge1Start, edge1End, d3 / (d3 - d4));
            return true;
        }
        // Segments that don't cross are nearest at an end of one of them. The first end within
        // reach decides the points. The last two calls swap the results, because there the end
        // belongs to edge1.
        return IsWithinReach(edge2Start, d1, reach, line1, edge1Start, edge1End, ref resultA, ref resultB)
            || IsWithinReach(edge2End, d2, reach, line1, edge1Start, edge1End, ref resultA, ref resultB)
            || IsWithinReach(edge1Start, d3, reach, line2, edge2Start, edge2End, ref resultB, ref resultA)
            || IsWithinReach(edge1End, d4, reach, line2, edge2Start, edge2End, ref resultB, ref resultA);
    }

    /// <summary>Returns whether a capsule touches a rounded quadrilateral, given by its four corners in order and a
    /// radius.</summary>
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
        // An end inside can be far from all sides, so the side tests below could miss it. The
        // reported point is the projection of the segment's middle on the line through the first
        // two corners, whichever side is nearest.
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
            // The remainder closes the outline: after corner 3 comes corner 0.
            var to = corners[(i + 1) % corners.Length];
            touches =
                reach == 0
                    ? SegmentsMeet(edge1Start, edge1End, from, to, ref resultA, ref resultB)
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

    static bool SegmentsMeet(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2, ref Vector2 resultA, ref Vector2 resultB)
    {
        if (!GetIntersectPoint2D(a1, a2, b1, b2, ref resultA))
            return false;
        resultB = resultA;
        return true;
    }

    /// <summary>Returns whether both ends are on the same side of a line and out of reach.</summary>
    static bool IsOutOfReach(float start, float end, float reach) =>
        start * end >= 0 && reach < MathF.Abs(start) && reach < MathF.Abs(end);

    /// <summary>
    /// The foot is taken on the infinite line, so it can lie beyond the segment when the point is
    /// only within reach of start or end.
    /// </summary>
    static bool IsWithinReach(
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
