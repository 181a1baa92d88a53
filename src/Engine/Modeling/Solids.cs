using System.Numerics;

namespace Engine.Modeling;

/// <summary>Builds solids from outlines: by raising one, turning one around an axis, or moving one along a
/// path.</summary>
public static class Solids
{
    /// <summary>Raises an outline (x, z) from one height to another, with rounded edges at the top and
    /// bottom.</summary>
    public static void Raise(MeshBuilder mesh, Outline outline, float bottom, float top, float bevel, int segments)
    {
        bevel = Math.Min(bevel, (top - bottom) * 0.499f);
        var steps = bevel > 1e-4f ? segments : 0;
        var columns = outline.Points.Length;
        var first = mesh.Vertices.Count;
        for (var side = 0; side < 2; side++)
        for (var step = 0; step <= steps; step++)
        {
            // The rows go from the bottom edge outwards and up, and then inwards to the top.
            var turn = steps == 0 ? 0 : (float)(side == 0 ? steps - step : step) / steps * (MathF.PI / 2);
            var (sin, cos) = MathF.SinCos(turn);
            var height = side == 0 ? bottom + bevel * (1 - sin) : top - bevel * (1 - sin);
            for (var i = 0; i < columns; i++)
            {
                var point = outline.Points[i] - outline.Normals[i] * (bevel * (1 - cos));
                var normal = outline.Normals[i] * cos;
                mesh.Add(
                    new Vector3(point.X, height, point.Y),
                    new Vector3(normal.X, side == 0 ? -sin : sin, normal.Y)
                );
            }
        }
        var rows = 2 * (steps + 1);
        mesh.Grid(first, rows, columns, closed: true);
        Cap(first, -Vector3.UnitY);
        Cap(first + (rows - 1) * columns, Vector3.UnitY);

        void Cap(int row, Vector3 normal)
        {
            var rim = new int[columns];
            var flat = new Vector2[columns];
            for (var i = 0; i < columns; i++)
            {
                var vertex = mesh.Vertices[row + i];
                flat[i] = new Vector2(vertex.Position.X, vertex.Position.Z);
                rim[i] = steps > 0 ? row + i : mesh.Add(vertex.Position, normal);
            }
            mesh.Fill(rim, flat);
        }
    }

    /// <summary>Turns a line around the vertical axis. Its points are (distance from the axis, height).</summary>
    public static void Turn(MeshBuilder mesh, Outline line, int segments, float angle = MathF.Tau)
    {
        var whole = angle > MathF.Tau - 1e-3f;
        var first = mesh.Vertices.Count;
        var columns = line.Points.Length;
        for (var row = 0; row <= segments; row++)
        {
            var (sin, cos) = MathF.SinCos(row * angle / segments);
            for (var i = 0; i < columns; i++)
            {
                var point = line.Points[i];
                var normal = line.Normals[i];
                mesh.Add(
                    new Vector3(point.X * cos, point.Y, point.X * sin),
                    new Vector3(normal.X * cos, normal.Y, normal.X * sin)
                );
            }
        }
        mesh.Grid(first, segments + 1, columns, line.Closed);
        if (whole || !line.Closed)
            return;
        for (var end = 0; end < 2; end++)
        {
            var (sin, cos) = MathF.SinCos(end * angle);
            var normal = new Vector3(sin, 0, -cos) * (end == 0 ? 1 : -1);
            mesh.Fill(
                [.. line.Points.Select(point => mesh.Add(new Vector3(point.X * cos, point.Y, point.X * sin), normal))],
                line.Points
            );
        }
    }

    /// <summary>Moves an outline (x to the right, y up) along a path. The outline stays upright until the path passes the
    /// vertical, as a handle does.</summary>
    public static void Sweep(MeshBuilder mesh, Outline outline, IReadOnlyList<Vector3> path, bool closed)
    {
        var first = mesh.Vertices.Count;
        var columns = outline.Points.Length;
        var count = path.Count;
        var rights = RightSides([.. Enumerable.Range(0, count).Select(Direction)]);
        for (var row = 0; row < (closed ? count + 1 : count); row++)
        {
            var (right, up, stretch) = Frame(row);
            for (var i = 0; i < columns; i++)
            {
                var point = outline.Points[i];
                var normal = outline.Normals[i];
                mesh.Add(
                    path[row % count] + right * (point.X * stretch) + up * point.Y,
                    Vector3.Normalize(right * normal.X + up * normal.Y)
                );
            }
        }
        mesh.Grid(first, closed ? count + 1 : count, columns, outline.Closed);
        if (closed)
            return;
        for (var end = 0; end < 2; end++)
        {
            var row = end * (count - 1);
            var (right, up, _) = Frame(row);
            var normal = Vector3.Normalize(path[end == 0 ? 0 : count - 1] - path[end == 0 ? 1 : count - 2]);
            mesh.Fill(
                [.. outline.Points.Select(point => mesh.Add(path[row] + right * point.X + up * point.Y, normal))],
                outline.Points
            );
        }

        (Vector3 right, Vector3 up, float stretch) Frame(int row)
        {
            var (before, after) = Steps(row);
            var right = rights[row % count];
            // In a bend the outline is cut at an angle, so it must be wider there.
            var bend =
                before == Vector3.Zero || after == Vector3.Zero ? 1 : MathF.Sqrt((1 + Vector3.Dot(before, after)) / 2);
            return (right, Vector3.Cross(Direction(row), right), 1 / Math.Max(0.5f, bend));
        }

        Vector3 Direction(int row)
        {
            var (before, after) = Steps(row);
            return Vector3.Normalize(before + after);
        }

        (Vector3 before, Vector3 after) Steps(int row)
        {
            var point = path[row % count];
            return (
                closed || row > 0 ? Vector3.Normalize(point - path[(row + count - 1) % count]) : Vector3.Zero,
                closed || row < count - 1 ? Vector3.Normalize(path[(row + 1) % count] - point) : Vector3.Zero
            );
        }
    }

    /// <summary>Returns which way is right at each point of a path. It is level, and changes sides where the path passes
    /// the vertical, because the outline would be twisted there otherwise.</summary>
    static Vector3[] RightSides(Vector3[] directions)
    {
        var sides = Array.ConvertAll(directions, direction => Vector3.Cross(Vector3.UnitY, direction));
        var last = Array.Find(sides, IsClear);
        last = IsClear(last) ? Vector3.Normalize(last) : Vector3.UnitX;
        for (var i = 0; i < sides.Length; i++)
        {
            // The last side, turned as the path has turned since.
            if (i > 0)
            {
                var sum = directions[i - 1] + directions[i];
                last -= sum * (2 * Vector3.Dot(last, directions[i]) / Math.Max(sum.LengthSquared(), 1e-6f));
            }
            if (IsClear(sides[i]))
                last = Vector3.Normalize(Vector3.Dot(sides[i], last) < 0 ? -sides[i] : sides[i]);
            sides[i] = last;
        }
        return sides;

        // A vertical path has no level side of its own.
        static bool IsClear(Vector3 side) => side.LengthSquared() >= 1e-4f;
    }

    /// <summary>Makes a smooth curve through all points.</summary>
    public static Vector3[] Smooth(IReadOnlyList<Vector3> points, bool closed, float step = 0.6f)
    {
        if (points.Count < 3)
            return [.. points];
        var result = new List<Vector3>();
        for (var i = 0; i < (closed ? points.Count : points.Count - 1); i++)
        {
            Vector3 a = At(i - 1),
                b = At(i),
                c = At(i + 1),
                d = At(i + 2);
            // A straight part between straight neighbours needs no additional points.
            var bend = Vector3.Cross(Vector3.Normalize(c - a), Vector3.Normalize(d - b)).Length();
            var count = bend < 1e-3f ? 1 : Math.Clamp((int)((c - b).Length() / step), 2, 24);
            for (var k = 0; k < count; k++)
            {
                var t = (float)k / count;
                result.Add(
                    b
                        + ((c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t))
                            / 2
                );
            }
        }
        if (!closed)
            result.Add(points[^1]);
        return [.. result];

        Vector3 At(int i) =>
            closed ? points[(i + points.Count) % points.Count]
            : i < 0 ? 2 * points[0] - points[1]
            : i >= points.Count ? 2 * points[^1] - points[^2]
            : points[i];
    }
}
