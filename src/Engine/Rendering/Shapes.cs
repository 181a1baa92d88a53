using System.Numerics;

namespace Engine.Rendering;

/// <summary>Meshes of simple toy-like bodies, with soft edges.</summary>
public static class Shapes
{
    /// <summary>A box whose edges are rounded off.</summary>
    public static Mesh Box(Vector3 size, Vector3 center = default, float round = 0.08f)
    {
        var half = size / 2;
        var bevel = MathF.Min(round, MathF.Min(half.X, MathF.Min(half.Y, half.Z)) * 0.9f);
        var build = new MeshBuilder(center);
        // Each corner of the box is three vertices, one a face, drawn in by the bevel; the faces' normals blend over it.
        int Corner(int x, int y, int z, int axis)
        {
            var signs = new Vector3(x, y, z);
            var inset = half - new Vector3(bevel);
            inset[axis] = half[axis];
            var normal = Vector3.Zero;
            normal[axis] = signs[axis];
            return build.Add(signs * inset + center, normal);
        }
        var corners = new int[8, 3];
        for (var i = 0; i < 8; i++)
            for (var axis = 0; axis < 3; axis++) corners[i, axis] = Corner((i & 1) * 2 - 1, (i >> 1 & 1) * 2 - 1, (i >> 2) * 2 - 1, axis);
        for (var axis = 0; axis < 3; axis++)
        {
            var (u, v) = (1 << (axis + 1) % 3, 1 << (axis + 2) % 3);
            for (var side = 0; side < 2; side++)
            {
                var at = side << axis;
                build.Quad(corners[at, axis], corners[at | u, axis], corners[at | u | v, axis], corners[at | v, axis]);
            }
            if (bevel <= 0) continue;
            // The four edges along this axis lie between the faces of the two others.
            foreach (var at in new[] { 0, u, v, u | v })
                build.Quad(corners[at, (axis + 1) % 3], corners[at | 1 << axis, (axis + 1) % 3],
                    corners[at | 1 << axis, (axis + 2) % 3], corners[at, (axis + 2) % 3]);
        }
        if (bevel > 0)
            for (var i = 0; i < 8; i++) build.Triangle(corners[i, 0], corners[i, 1], corners[i, 2]);
        return build.ToMesh("Box");
    }

    /// <summary>Turns an outline of (radius, height) points, from the bottom up, about the Y axis.</summary>
    public static Mesh Lathe(ReadOnlySpan<Vector2> outline, int sides = 20, string name = "Lathe")
    {
        var (low, high) = (outline[0].Y, outline[^1].Y);
        var build = new MeshBuilder(new Vector3(0, (low + high) / 2, 0));
        for (var i = 0; i < outline.Length; i++)
        {
            var along = outline[Math.Min(i + 1, outline.Length - 1)] - outline[Math.Max(i - 1, 0)];
            var normal = Vector2.Normalize(new Vector2(along.Y, -along.X));
            for (var side = 0; side <= sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
                build.Add(new Vector3(sin * outline[i].X, outline[i].Y, cos * outline[i].X), new Vector3(sin * normal.X, normal.Y, cos * normal.X));
            }
        }
        for (var i = 0; i + 1 < outline.Length; i++)
        for (var side = 0; side < sides; side++)
        {
            var at = i * (sides + 1) + side;
            build.Quad(at, at + 1, at + sides + 2, at + sides + 1);
        }
        return build.ToMesh(name);
    }

    /// <summary>Stands on the origin. With a second radius it narrows or widens to that at the top.</summary>
    public static Mesh Cylinder(float radius, float height, float round = 0.08f, float? top = null, int sides = 20)
    {
        var upper = top ?? radius;
        var bevel = MathF.Min(round, MathF.Min(height / 2, MathF.Max(radius, upper)) * 0.9f);
        return Lathe(
        [
            new(0, 0), new(MathF.Max(0, radius - bevel), 0), new(radius, bevel),
            new(upper, height - bevel), new(MathF.Max(0, upper - bevel), height), new(0, height),
        ], sides, "Cylinder");
    }

    /// <summary>Stands on the origin.</summary>
    public static Mesh Sphere(float radius, int rings = 10, int sides = 20)
    {
        var outline = new Vector2[rings + 1];
        for (var i = 0; i <= rings; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / rings);
            outline[i] = new Vector2(sin * radius, radius - cos * radius);
        }
        return Lathe(outline, sides, "Sphere");
    }

    /// <summary>A hoop around the Z axis, standing on the origin.</summary>
    public static Mesh Ring(float radius, float thickness, int sides = 28, int around = 10)
    {
        var vertices = new List<Vertex>();
        var indices = new List<int>();
        for (var i = 0; i <= sides; i++)
        for (var k = 0; k <= around; k++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sides);
            var (up, outward) = MathF.SinCos(k * MathF.Tau / around);
            var normal = new Vector3(sin * outward, cos * outward, up);
            vertices.Add(new Vertex(new Vector3(sin * radius, cos * radius + radius + thickness, 0) + normal * thickness, normal));
            if (i == sides || k == around) continue;
            var at = i * (around + 1) + k;
            indices.AddRange([at, at + around + 1, at + 1, at + 1, at + around + 1, at + around + 2]);
        }
        return new Mesh("Ring", [.. vertices], Outward(vertices, indices));
    }

    /// <summary>An upright outline in Y and Z, drawn out along X, with hard edges. The outline is convex.</summary>
    public static Mesh Prism(ReadOnlySpan<Vector2> outline, float width)
    {
        var middle = Vector2.Zero;
        foreach (var point in outline) middle += point / outline.Length;
        var build = new MeshBuilder(new Vector3(0, middle.X, middle.Y));
        for (var i = 0; i < outline.Length; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Length]);
            var normal = Vector3.Normalize(new Vector3(0, (b - a).Y, -(b - a).X));
            if (Vector3.Dot(normal, new Vector3(0, a.X - middle.X, a.Y - middle.Y)) < 0) normal = -normal;
            build.Quad(build.Add(new Vector3(-width / 2, a.X, a.Y), normal), build.Add(new Vector3(width / 2, a.X, a.Y), normal),
                build.Add(new Vector3(width / 2, b.X, b.Y), normal), build.Add(new Vector3(-width / 2, b.X, b.Y), normal));
        }
        foreach (var side in new[] { -1, 1 })
        {
            var first = build.Count;
            foreach (var point in outline) build.Add(new Vector3(side * width / 2, point.X, point.Y), new Vector3(side, 0, 0));
            for (var i = 1; i + 1 < outline.Length; i++) build.Triangle(first, first + i, first + i + 1);
        }
        return build.ToMesh("Prism");
    }

    /// <summary>Turns each triangle so that it faces the way its vertices' normals do.</summary>
    internal static int[] Outward(IReadOnlyList<Vertex> vertices, List<int> indices)
    {
        for (var i = 0; i < indices.Count; i += 3)
        {
            var (a, b, c) = (vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);
            if (Vector3.Dot(Vector3.Cross(b.Position - a.Position, c.Position - a.Position), a.Normal + b.Normal + c.Normal) < 0)
                (indices[i + 1], indices[i + 2]) = (indices[i + 2], indices[i + 1]);
        }
        return [.. indices];
    }

    /// <summary>Collects a body around a point: every triangle comes to face away from it.</summary>
    sealed class MeshBuilder(Vector3 middle)
    {
        readonly List<Vertex> vertices = [];
        readonly List<int> indices = [];

        public int Count => vertices.Count;

        public int Add(Vector3 position, Vector3 normal)
        {
            vertices.Add(new Vertex(position, normal));
            return vertices.Count - 1;
        }

        public void Triangle(int a, int b, int c)
        {
            var (pa, pb, pc) = (vertices[a].Position, vertices[b].Position, vertices[c].Position);
            var facing = Vector3.Cross(pb - pa, pc - pa);
            if (facing.LengthSquared() < 1e-12f) return;
            indices.AddRange(Vector3.Dot(facing, (pa + pb + pc) / 3 - middle) >= 0 ? [a, b, c] : [a, c, b]);
        }

        public void Quad(int a, int b, int c, int d)
        {
            Triangle(a, b, c);
            Triangle(a, c, d);
        }

        public Mesh ToMesh(string name) => new(name, [.. vertices], [.. indices]);
    }
}
