using System.Numerics;

namespace Engine.Modeling;

/// <summary>A line in a plane, each point with the way outwards. Corners are round, so light plays along every edge.</summary>
public sealed class Outline(Vector2[] points, Vector2[] normals, bool closed)
{
    public Vector2[] Points { get; } = points;
    public Vector2[] Normals { get; } = normals;
    public bool Closed { get; } = closed;

    /// <summary>Rounds the corners of a line. The radius shrinks where sides are short; corners with a radius of 0 stay sharp,
    /// and so do those with a smaller angle than <paramref name="sharpest"/>, such as the foot of a ramp.</summary>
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
            var (a, b) = (corners[i], corners[(i + 1) % corners.Count]);
            area += a.X * b.Y - a.Y * b.X;
        }
        var side = area >= 0 || !closed ? 1 : -1;
        for (var i = 0; i < corners.Count; i++)
        {
            var here = corners[i];
            if (!closed && (i == 0 || i == corners.Count - 1))
            {
                var way = i == 0 ? corners[1] - here : here - corners[i - 1];
                Add(here, Outwards(way));
                continue;
            }
            var before = corners[(i + corners.Count - 1) % corners.Count] - here;
            var after = corners[(i + 1) % corners.Count] - here;
            var toBefore = Vector2.Normalize(before);
            var toAfter = Vector2.Normalize(after);
            var (first, last) = (Outwards(-before), Outwards(after));
            var half = MathF.Acos(Math.Clamp(Vector2.Dot(toBefore, toAfter), -1, 1)) / 2;
            if (half > 1.55f)
            {
                Add(here, Vector2.Normalize(first + last));
                continue;
            }
            var reach = Math.Min(radius / MathF.Tan(half), Math.Min(before.Length(), after.Length()) * 0.499f);
            if (reach < 1e-4f || half * 2 < sharpest)
            {
                Add(here, first);
                Add(here, last);
                continue;
            }
            // An arc as a weighted curve: exact, and the same for corners that bend inwards.
            var start = here + toBefore * reach;
            var end = here + toAfter * reach;
            var weight = MathF.Sin(half);
            for (var step = 0; step <= segments; step++)
            {
                var t = (float)step / segments;
                var a = (1 - t) * (1 - t);
                var b = 2 * t * (1 - t) * weight;
                var c = t * t;
                Add((start * a + here * b + end * c) / (a + b + c), Vector2.Normalize(Vector2.Lerp(first, last, t)));
            }
        }
        return new Outline([.. points], [.. normals], closed);

        Vector2 Outwards(Vector2 way) => Vector2.Normalize(new Vector2(way.Y, -way.X)) * side;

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
