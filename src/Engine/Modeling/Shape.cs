using System.Numerics;

namespace Engine.Modeling;

/// <summary>A solid that is described by a distance function: the distance to its surface in metres, negative inside.
/// It can also build a mesh of its own, see <see cref="Add"/>.</summary>
public abstract record Shape
{
    /// <summary>The middle of a sphere that contains the shape. Far from it, no exact distance is needed.</summary>
    public Vector3 Center;

    /// <summary>Radius of that sphere.</summary>
    public float Reach;

    public abstract float Distance(Vector3 point);

    /// <summary>Adds the shape's surface to a mesh, with a vertex about every <paramref name="edge"/> metres.</summary>
    public abstract void Add(MeshBuilder mesh, float edge);

    protected static int Segments(float length, float edge, int min, int max) =>
        Math.Clamp((int)MathF.Round(length / edge), min, max);

    /// <summary>Turns a line around the Y axis. Its points are (distance from the axis, height).</summary>
    protected static void Turned(
        MeshBuilder mesh,
        ReadOnlySpan<(Vector2 at, Vector2 normal)> line,
        int columns,
        Vector3 at,
        Quaternion turn,
        Vector2 squash
    )
    {
        var first = mesh.Vertices.Count;
        foreach (var (point, normal) in line)
            for (var i = 0; i < columns; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / columns);
                mesh.Add(
                    at
                        + Vector3.Transform(
                            new Vector3(point.X * sin * squash.X, point.Y, point.X * cos * squash.Y),
                            turn
                        ),
                    Vector3.Normalize(
                        Vector3.Transform(
                            new Vector3(normal.X * sin / squash.X, normal.Y, normal.X * cos / squash.Y),
                            turn
                        )
                    )
                );
            }
        mesh.Grid(first, line.Length, columns, closed: true);
    }

    protected static (Vector2, Vector2) Corner(Vector2 center, float radius, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return (center + new Vector2(cos, sin) * radius, new Vector2(cos, sin));
    }

    protected static Vector3 Max(Vector3 value, float min) => Vector3.Max(value, new Vector3(min));
}

/// <summary>A ball with three different half sizes, such as an egg or a pancake.</summary>
public sealed record Ball(Vector3 At, Vector3 Size, Quaternion Turn) : Shape
{
    readonly Quaternion inverseTurn = Quaternion.Conjugate(Turn);

    public override float Distance(Vector3 point)
    {
        var local = Vector3.Transform(point - At, inverseTurn);
        var outer = (local / Size).Length();
        var slope = (local / (Size * Size)).Length();
        return slope < 1e-6f ? -MathF.Min(Size.X, MathF.Min(Size.Y, Size.Z)) : outer * (outer - 1) / slope;
    }

    /// <summary>Cuts the eight triangles of an octahedron into smaller ones, and moves their vertices onto the surface.
    /// So the vertices are spread evenly.</summary>
    public override void Add(MeshBuilder mesh, float edge)
    {
        var n = Segments(MathF.PI / 2 * (Size.X + Size.Y + Size.Z) / 3, edge, 2, 9);
        for (var side = 0; side < 8; side++)
        {
            var sign = new Vector3((side & 1) * 2 - 1, (side & 2) - 1, (side & 4) / 2 - 1);
            var first = mesh.Vertices.Count;
            for (var i = 0; i <= n; i++)
            for (var j = 0; j <= n - i; j++)
            {
                // Angles at equal intervals give triangles of similar size.
                var flat = new Vector3(i, j, n - i - j) / n;
                var direction =
                    Vector3.Normalize(
                        new Vector3(
                            MathF.Sin(flat.X * MathF.PI / 2),
                            MathF.Sin(flat.Y * MathF.PI / 2),
                            MathF.Sin(flat.Z * MathF.PI / 2)
                        )
                    ) * sign;
                mesh.Add(
                    At + Vector3.Transform(direction * Size, Turn),
                    Vector3.Normalize(Vector3.Transform(direction / Size, Turn))
                );
            }
            for (int i = 0, row = first; i < n; row += n - i + 1, i++)
            for (var j = 0; j < n - i; j++)
            {
                var next = row + n - i + 1;
                mesh.Triangle(row + j, row + j + 1, next + j);
                if (j < n - i - 1)
                    mesh.Triangle(row + j + 1, next + j + 1, next + j);
            }
        }
    }
}

/// <summary>A limb: two balls and everything between them. If it isn't melted, it can be bent, for a horn or a
/// tail.</summary>
public sealed record Limb(Vector3 From, Vector3 To, float FromRadius, float ToRadius) : Shape
{
    /// <summary>How far the middle is pulled to the side.</summary>
    public Vector3 Bend { get; init; }

    public override float Distance(Vector3 point)
    {
        var along = To - From;
        var t = Math.Clamp(Vector3.Dot(point - From, along) / MathF.Max(along.LengthSquared(), 1e-8f), 0, 1);
        return (point - From - along * t - Bend * (4 * t * (1 - t))).Length()
            - (FromRadius + (ToRadius - FromRadius) * t);
    }

    public override void Add(MeshBuilder mesh, float edge)
    {
        var widest = MathF.Max(FromRadius, ToRadius);
        var columns = Segments(MathF.Tau * widest, edge, 6, 16);
        var caps = Math.Max(2, columns / 4);
        var steps = Bend == Vector3.Zero ? 1 : Segments((To - From).Length() + Bend.Length(), edge * 1.5f, 3, 8);
        var side = Vector3.Cross(
            To - From,
            MathF.Abs(Vector3.Normalize(To - From).Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY
        );
        var first = mesh.Vertices.Count;
        var rows = 0;
        for (var i = 0; i < caps; i++)
            Row(0, (float)i / caps * (MathF.PI / 2) - MathF.PI / 2);
        for (var i = 0; i <= steps; i++)
            Row((float)i / steps, 0);
        for (var i = 1; i <= caps; i++)
            Row(1, (float)i / caps * (MathF.PI / 2));
        mesh.Grid(first, rows, columns, closed: true);

        void Row(float t, float rise)
        {
            var direction = Vector3.Normalize(To - From + Bend * (4 * (1 - 2 * t)));
            var right = Vector3.Normalize(Vector3.Cross(direction, Vector3.Cross(side, direction)));
            var up = Vector3.Cross(right, direction);
            var radius = FromRadius + (ToRadius - FromRadius) * t;
            var (sin, cos) = MathF.SinCos(rise);
            var at = From + (To - From) * t + Bend * (4 * t * (1 - t));
            for (var i = 0; i < columns; i++)
            {
                var (x, y) = MathF.SinCos(i * MathF.Tau / columns);
                var normal = (right * x + up * y) * cos + direction * sin;
                mesh.Add(at + normal * radius, normal);
            }
            rows++;
        }
    }
}

/// <summary>A box with round edges. Its sizes are half sizes, and it can get narrower towards the top.</summary>
public sealed record Block(Vector3 At, Vector3 Size, float Round, float Taper, Quaternion Turn) : Shape
{
    readonly Quaternion inverseTurn = Quaternion.Conjugate(Turn);

    public override float Distance(Vector3 point)
    {
        var local = Vector3.Transform(point - At, inverseTurn);
        var narrow = 1 - Taper * Math.Clamp((local.Y + Size.Y) / (2 * Size.Y), 0, 1);
        var q = Vector3.Abs(local) - (Size * new Vector3(narrow, 1, narrow) - new Vector3(Round));
        return (Max(q, 0).Length() + MathF.Min(MathF.Max(q.X, MathF.Max(q.Y, q.Z)), 0) - Round)
            * (Taper > 0 ? 0.8f : 1);
    }

    /// <summary>Builds the mesh like that of a ball whose eight corners were pulled apart.</summary>
    public override void Add(MeshBuilder mesh, float edge)
    {
        var steps = Segments(Round * MathF.PI / 2, edge, 1, 3);
        var inner = Size - new Vector3(Round);
        var first = mesh.Vertices.Count;
        for (var half = -1; half <= 1; half += 2)
        for (var row = 0; row <= steps; row++)
        {
            var (up, level) = MathF.SinCos((half < 0 ? row - steps : row) * (MathF.PI / 2) / steps);
            for (var corner = 0; corner < 4; corner++)
            for (var column = 0; column <= steps; column++)
            {
                var (x, z) = MathF.SinCos((corner + (float)column / steps) * (MathF.PI / 2));
                var normal = new Vector3(x * level, up, z * level);
                var local = inner * new Vector3(corner < 2 ? 1 : -1, half, corner is 0 or 3 ? 1 : -1) + normal * Round;
                var narrow = 1 - Taper * (local.Y + Size.Y) / (2 * Size.Y);
                mesh.Add(
                    At + Vector3.Transform(local * new Vector3(narrow, 1, narrow), Turn),
                    Vector3.Transform(normal, Turn)
                );
            }
        }
        var columns = 4 * (steps + 1);
        mesh.Grid(first, 2 * (steps + 1), columns, closed: true);
        for (var end = 0; end < 2; end++)
        {
            var row = first + end * (2 * steps + 1) * columns;
            mesh.Quad(row, row + steps + 1, row + 2 * (steps + 1), row + 3 * (steps + 1));
        }
    }
}

/// <summary>A ring around its own Y axis.</summary>
public sealed record Ring(Vector3 At, float Radius, float Thickness, float Height, Quaternion Turn) : Shape
{
    readonly Quaternion inverseTurn = Quaternion.Conjugate(Turn);

    public override float Distance(Vector3 point)
    {
        var local = Vector3.Transform(point - At, inverseTurn);
        var around = MathF.Sqrt(local.X * local.X + local.Z * local.Z) - Radius;
        var up = local.Y * Thickness / MathF.Max(Height, 1e-4f);
        return (MathF.Sqrt(around * around + up * up) - Thickness) * MathF.Min(1, Height / Thickness);
    }

    public override void Add(MeshBuilder mesh, float edge)
    {
        var around = Segments(MathF.Tau * MathF.Max(Thickness, Height), edge, 5, 9);
        var line = new (Vector2, Vector2)[around + 1];
        for (var i = 0; i <= around; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / around);
            line[i] = (
                new Vector2(Radius + cos * Thickness, sin * Height),
                Vector2.Normalize(new Vector2(cos / Thickness, sin / Height))
            );
        }
        Turned(mesh, line, Segments(MathF.Tau * Radius, edge, 8, 20), At, Turn, Vector2.One);
    }
}

/// <summary>A cylinder or cone along its own Y axis, with round edges.</summary>
public sealed record Drum(Vector3 At, float BottomRadius, float TopRadius, float Height, float Round, Quaternion Turn)
    : Shape
{
    readonly Quaternion inverseTurn = Quaternion.Conjugate(Turn);

    public override float Distance(Vector3 point)
    {
        var local = Vector3.Transform(point - At, inverseTurn);
        var t = Math.Clamp(local.Y / Height + 0.5f, 0, 1);
        var slant = (BottomRadius - TopRadius) / Height;
        var side =
            (
                MathF.Sqrt(local.X * local.X + local.Z * local.Z)
                - (BottomRadius + (TopRadius - BottomRadius) * t)
                + Round
            ) / MathF.Sqrt(1 + slant * slant);
        var cap = MathF.Abs(local.Y) - Height / 2 + Round;
        var outX = MathF.Max(side, 0);
        var outY = MathF.Max(cap, 0);
        return MathF.Min(MathF.Max(side, cap), 0) + MathF.Sqrt(outX * outX + outY * outY) - Round;
    }

    public override void Add(MeshBuilder mesh, float edge)
    {
        // The side leans by this angle, so the round edge at one end covers a larger angle than at the other.
        var lean = MathF.Atan2(BottomRadius - TopRadius, Height);
        var steps = Segments(Round * MathF.PI / 2, edge, 1, 3);
        var line = new List<(Vector2, Vector2)> { (new Vector2(0, -Height / 2), -Vector2.UnitY) };
        var bottom = new Vector2(MathF.Max(BottomRadius - Round, 0), Round - Height / 2);
        var top = new Vector2(MathF.Max(TopRadius - Round, 0), Height / 2 - Round);
        for (var i = 0; i <= steps; i++)
            line.Add(Corner(bottom, Round, -MathF.PI / 2 + (lean + MathF.PI / 2) * i / steps));
        for (var i = 0; i <= steps; i++)
            line.Add(Corner(top, Round, lean + (MathF.PI / 2 - lean) * i / steps));
        line.Add((new Vector2(0, Height / 2), Vector2.UnitY));
        Turned(
            mesh,
            [.. line],
            Segments(MathF.Tau * MathF.Max(BottomRadius, TopRadius), edge, 12, 24),
            At,
            Turn,
            Vector2.One
        );
    }
}
