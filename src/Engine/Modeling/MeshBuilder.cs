using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Modeling;

/// <summary>Collects vertices and triangles. The front of each triangle is turned to where its normals point.</summary>
public sealed class MeshBuilder
{
    public readonly List<Vertex> Vertices = [];
    public readonly List<int> Indices = [];

    public int Add(Vector3 position, Vector3 normal)
    {
        Vertices.Add(new Vertex(position, normal));
        return Vertices.Count - 1;
    }

    public void Triangle(int a, int b, int c)
    {
        var va = Vertices[a];
        var vb = Vertices[b];
        var vc = Vertices[c];
        var face = Vector3.Cross(vb.Position - va.Position, vc.Position - va.Position);
        if (face.LengthSquared() < 1e-14f)
            return;
        var outwards = Vector3.Dot(face, va.Normal + vb.Normal + vc.Normal) >= 0;
        Indices.AddRange(outwards ? [a, b, c] : [a, c, b]);
    }

    public void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    /// <summary>Connects rows of vertices, which all have the same length, by quads.</summary>
    public void Grid(int first, int rows, int columns, bool closed)
    {
        for (var row = 0; row < rows - 1; row++)
        for (var column = 0; column < (closed ? columns : columns - 1); column++)
        {
            var here = first + row * columns + column;
            var next = first + row * columns + (column + 1) % columns;
            Quad(here, next, next + columns, here + columns);
        }
    }

    /// <summary>Fills a flat outline without holes. It may run in either direction, and bend inwards.</summary>
    public void Fill(ReadOnlySpan<int> outline, ReadOnlySpan<Vector2> flat)
    {
        var remaining = Enumerable.Range(0, outline.Length).ToList();
        var area = 0f;
        for (var i = 0; i < flat.Length; i++)
            area += Cross(flat[i], flat[(i + 1) % flat.Length]);
        var sign = MathF.Sign(area);
        // Corners that stick out are cut off one after the other, until only a triangle remains.
        while (remaining.Count > 3)
        {
            var ear = -1;
            for (var i = 0; i < remaining.Count && ear < 0; i++)
            {
                var a = remaining[(i + remaining.Count - 1) % remaining.Count];
                var b = remaining[i];
                var c = remaining[(i + 1) % remaining.Count];
                if (Cross(flat[b] - flat[a], flat[c] - flat[a]) * sign <= 1e-9f)
                    continue;
                var free = true;
                foreach (var other in remaining)
                    if (other != a && other != b && other != c && Inside(flat[other], flat[a], flat[b], flat[c], sign))
                    {
                        free = false;
                        break;
                    }
                if (free)
                    ear = i;
            }
            // If no corner can be cut off properly, the rest has hardly any area.
            if (ear < 0)
                ear = 0;
            Triangle(
                outline[remaining[(ear + remaining.Count - 1) % remaining.Count]],
                outline[remaining[ear]],
                outline[remaining[(ear + 1) % remaining.Count]]
            );
            remaining.RemoveAt(ear);
        }
        if (remaining.Count == 3)
            Triangle(outline[remaining[0]], outline[remaining[1]], outline[remaining[2]]);
    }

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    static bool Inside(Vector2 p, Vector2 a, Vector2 b, Vector2 c, int sign) =>
        Cross(b - a, p - a) * sign >= 0 && Cross(c - b, p - b) * sign >= 0 && Cross(a - c, p - c) * sign >= 0;

    public MeshBuilder Moved(Vector3 by)
    {
        foreach (ref var vertex in CollectionsMarshal.AsSpan(Vertices))
            vertex.Position += by;
        return this;
    }

    public MeshBuilder Turned(Quaternion by) => Map(point => Vector3.Transform(point, by));

    /// <summary>Turns or mirrors everything. The function must keep all lengths.</summary>
    public MeshBuilder Map(Func<Vector3, Vector3> map)
    {
        foreach (ref var vertex in CollectionsMarshal.AsSpan(Vertices))
        {
            vertex.Position = map(vertex.Position);
            vertex.Normal = map(vertex.Normal);
        }
        for (var i = 0; i < Indices.Count; i += 3)
        {
            var a = Vertices[Indices[i]];
            var b = Vertices[Indices[i + 1]];
            var c = Vertices[Indices[i + 2]];
            if (
                Vector3.Dot(
                    Vector3.Cross(b.Position - a.Position, c.Position - a.Position),
                    a.Normal + b.Normal + c.Normal
                ) < 0
            )
                (Indices[i + 1], Indices[i + 2]) = (Indices[i + 2], Indices[i + 1]);
        }
        return this;
    }

    /// <summary>Builds the mesh. It is a little darker towards the bottom, as objects are that stand on
    /// something.</summary>
    public Mesh Build(string name, float shade = 0.3f)
    {
        var low = float.MaxValue;
        var high = float.MinValue;
        foreach (var vertex in Vertices)
        {
            low = Math.Min(low, vertex.Position.Y);
            high = Math.Max(high, vertex.Position.Y);
        }
        // Tall objects are only darker near the ground, and flat ones hardly at all.
        var reach = Math.Max(1e-3f, Math.Min(high - low, 3));
        var depth = shade * Math.Min(1, (high - low) / 1.5f);
        var vertices = Vertices.ToArray();
        foreach (ref var vertex in vertices.AsSpan())
        {
            var dark = depth * (1 - Math.Min(1, (vertex.Position.Y - low) / reach));
            vertex.Color = new Color(1 - dark * 0.35f, 1 - dark * 0.45f, 1 - dark * 0.3f, 1 - dark).Packed;
        }
        return new Mesh(name, vertices, [.. Indices]);
    }
}
