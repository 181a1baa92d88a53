/*
 * Keeps a line as two arrays that run in parallel, one normal for each point, and makes such lines
 * from corners or as circles. Round walks the corners in order and gives each one a single point,
 * two points with different normals, or an arc of segments + 1 points. Rectangle passes four
 * corners to it, while Circle computes its points directly. A closed outline doesn't repeat its
 * first point at the end.
 */
using System.Numerics;

namespace Engine.Modeling;

/// <summary>A line in a plane. Each point has a normal that points outwards. Corners are rounded, so that every edge
/// catches the light.</summary>
public sealed class Outline(Vector2[] points, Vector2[] normals, bool closed)
{
    public Vector2[] Points { get; } = points;
    public Vector2[] Normals { get; } = normals;
    public bool Closed { get; } = closed;

    /// <summary>Makes an outline with rounded corners. The radius is smaller where sides are short. Corners stay sharp
    /// if the radius is 0, or their angle is smaller than <paramref name="sharpest"/>, as at the foot of a
    /// ramp.</summary>
    public static Outline Round(
        IReadOnlyList<Vector2> corners,
        float radius,
        int segments,
        bool closed = true,
        float sharpest = 0
    )
    {
        var points = new List<Vector2>();
        var normals = new List<Vector2>();
        var area = 0f;
        for (var i = 0; i < corners.Count; i++)
        {
            var a = corners[i];
            var b = corners[(i + 1) % corners.Count];
            area += a.X * b.Y - a.Y * b.X;
        }
        // The sum is twice the signed area: 2 for a unit square running counter-clockwise with Y
        // up, -2 for the reverse. Its sign keeps normals outward either way; on an open line they
        // lie to the right of its direction.
        var side = area >= 0 || !closed ? 1 : -1;
        for (var i = 0; i < corners.Count; i++)
        {
            var corner = corners[i];
            if (!closed && (i == 0 || i == corners.Count - 1))
            {
                // An end has only one side to take its normal from, so an open line needs at least
                // two corners.
                var direction = i == 0 ? corners[1] - corner : corner - corners[i - 1];
                Add(corner, Outwards(direction));
                continue;
            }
            var before = corners[(i + corners.Count - 1) % corners.Count] - corner;
            var after = corners[(i + 1) % corners.Count] - corner;
            var toBefore = Vector2.Normalize(before);
            var toAfter = Vector2.Normalize(after);
            var first = Outwards(-before);
            var last = Outwards(after);
            var half = MathF.Acos(Math.Clamp(Vector2.Dot(toBefore, toAfter), -1, 1)) / 2;
            // Half is pi / 4 at a right angle and nears pi / 2 where the line runs almost straight
            // on, so one point with the mean normal is enough there.
            if (half > 1.55f)
            {
                Add(corner, Vector2.Normalize(first + last));
                continue;
            }
            // An arc touches the sides at radius / tan(half), which equals the radius at a right
            // angle. Stopping short of half the shorter side keeps neighbouring arcs apart.
            var reach = Math.Min(radius / MathF.Tan(half), Math.Min(before.Length(), after.Length()) * 0.499f);
            if (reach < 1e-4f || half * 2 < sharpest)
            {
                // Two points in one place let each side keep its own normal.
                Add(corner, first);
                Add(corner, last);
                continue;
            }
            // A rational curve is an exact arc, and also works for corners that bend inwards.
            var start = corner + toBefore * reach;
            var end = corner + toAfter * reach;
            // At a right angle the weight is 0.707, which puts the point at t = 0.5 exactly one
            // radius from the arc's centre.
            var weight = MathF.Sin(half);
            for (var step = 0; step <= segments; step++)
            {
                var t = (float)step / segments;
                var a = (1 - t) * (1 - t);
                var b = 2 * t * (1 - t) * weight;
                var c = t * t;
                Add((start * a + corner * b + end * c) / (a + b + c), Vector2.Normalize(Vector2.Lerp(first, last, t)));
            }
        }
        return new Outline([.. points], [.. normals], closed);

        // Neighbouring corners must differ, as a direction of length zero has no normal.
        Vector2 Outwards(Vector2 direction) => Vector2.Normalize(new Vector2(direction.Y, -direction.X)) * side;

        void Add(Vector2 point, Vector2 normal)
        {
            points.Add(point);
            normals.Add(normal);
        }
    }

    public static Outline Rectangle(float width, float height, float radius, int segments) =>
        Round(
            [
                new(-width / 2, -height / 2),
                new(width / 2, -height / 2),
                new(width / 2, height / 2),
                new(-width / 2, height / 2),
            ],
            radius,
            segments
        );

    public static Outline Circle(float radius, int segments)
    {
        var normals = Enumerable
            .Range(0, segments)
            .Select(i => MathF.SinCos(i * MathF.Tau / segments) is var (sin, cos) ? new Vector2(cos, sin) : default)
            .ToArray();
        return new Outline([.. normals.Select(normal => normal * radius)], normals, true);
    }
}
