namespace Pexa.Common.MovingPlatform;

/// <summary>Simplifies a line by leaving out points that hardly change its shape.</summary>
public static class RamerDouglasPeucker
{
    public static List<Vector2> Simplify(IReadOnlyList<Vector2> points, float epsilon)
    {
        if (points.Count == 0)
            return [];
        var keep = new bool[points.Count];
        keep[0] = keep[^1] = true;
        SimplifySegment(points, 0, points.Count - 1, epsilon, keep);
        return [.. points.Where((_, i) => keep[i])];
    }

    public static void SimplifySegment(IReadOnlyList<Vector2> points, int start, int end, float epsilon, bool[] keep)
    {
        var farthest = 0.0;
        var index = -1;
        for (var i = start + 1; i < end; i++)
        {
            var distance = PerpendicularDistance(points[start], points[end], points[i]);
            if (distance > farthest)
            {
                farthest = distance;
                index = i;
            }
        }
        if (!(farthest > epsilon))
            return;
        keep[index] = true;
        SimplifySegment(points, start, index, epsilon, keep);
        SimplifySegment(points, index, end, epsilon, keep);
    }

    /// <summary>Returns the distance of a point from the line through two others. If these are equal, it is
    /// NaN.</summary>
    public static double PerpendicularDistance(Vector2 start, Vector2 end, Vector2 point)
    {
        double dx = (double)end.X - start.X,
            dy = (double)end.Y - start.Y;
        return Math.Abs(dy * point.X - dx * point.Y + (double)end.X * start.Y - (double)end.Y * start.X)
            / Vector2.Distance(start, end);
    }
}
