using System.Numerics;
using Engine.Hosting;
using Engine.Rendering;

namespace Engine.Modeling;

/// <summary>A shape of a sculpture, with its colour and the bone that moves it.</summary>
public sealed record Piece(Shape Shape, uint Color, int Bone)
{
    /// <summary>Distance in metres over which the piece melts into others.</summary>
    public float Blend { get; init; } = 0.03f;

    /// <summary>When true, the piece is cut out of the others instead of added.</summary>
    public bool Cut { get; init; }
}

/// <summary>Melts round shapes into a single skin, and builds its mesh, whose vertices are attached to bones. A body of
/// fifty pieces takes a fraction of a second, so changes to recipes can be seen quickly.</summary>
public sealed class Sculpture(IReadOnlyList<Piece> pieces)
{
    /// <summary>Beyond this distance from a piece's bounds, in metres, the exact distance isn't computed.</summary>
    const float Far = 0.35f;

    /// <summary>Builds the skin, with a vertex about every <paramref name="cell"/> metres.</summary>
    public (Vertex[] vertices, int[] indices) Mesh(float cell)
    {
        if (pieces.Count == 0)
            return ([], []);
        var min = new Vector3(float.MaxValue);
        var max = new Vector3(float.MinValue);
        foreach (var piece in pieces.Where(piece => !piece.Cut))
        {
            min = Vector3.Min(min, piece.Shape.Center - new Vector3(piece.Shape.Reach));
            max = Vector3.Max(max, piece.Shape.Center + new Vector3(piece.Shape.Reach));
        }
        min -= new Vector3(cell * 2);
        max += new Vector3(cell * 2);
        var size = (max - min) / cell;
        var nx = (int)size.X + 2;
        var ny = (int)size.Y + 2;
        var nz = (int)size.Z + 2;
        var field = new float[nx * ny * nz];
        Parallel.For(
            0,
            nz,
            Workers.Options,
            z =>
            {
                for (var y = 0; y < ny; y++)
                for (var x = 0; x < nx; x++)
                    field[(z * ny + y) * nx + x] = Distance(min + new Vector3(x, y, z) * cell);
            }
        );

        var corners = new List<Vector3>();
        var cornerOf = new int[field.Length];
        Array.Fill(cornerOf, -1);
        Span<float> samples = stackalloc float[8];
        for (var z = 0; z < nz - 1; z++)
        for (var y = 0; y < ny - 1; y++)
        for (var x = 0; x < nx - 1; x++)
        {
            var inside = 0;
            for (var i = 0; i < 8; i++)
            {
                samples[i] = field[((z + (i >> 2)) * ny + y + (i >> 1 & 1)) * nx + x + (i & 1)];
                if (samples[i] < 0)
                    inside++;
            }
            if (inside is 0 or 8)
                continue;
            cornerOf[(z * ny + y) * nx + x] = corners.Count;
            corners.Add(min + (new Vector3(x, y, z) + Crossing(samples)) * cell);
        }

        var indices = new List<int>();
        for (var z = 1; z < nz - 1; z++)
        for (var y = 1; y < ny - 1; y++)
        for (var x = 1; x < nx - 1; x++)
        {
            var here = (z * ny + y) * nx + x;
            Face(here, here + 1, ny * nx, nx);
            Face(here, here + nx, 1, ny * nx);
            Face(here, here + ny * nx, nx, 1);
        }

        var vertices = new Vertex[corners.Count];
        Parallel.For(0, vertices.Length, Workers.Options, i => vertices[i] = FinishVertex(corners[i], cell));
        return (vertices, [.. indices]);

        // An edge between two samples is shared by four cells. Where the skin crosses the edge, the vertices of these
        // cells form a face.
        void Face(int from, int to, int u, int v)
        {
            if (field[from] < 0 == field[to] < 0)
                return;
            var a = cornerOf[from];
            var b = cornerOf[from - u];
            var c = cornerOf[from - u - v];
            var d = cornerOf[from - v];
            if (a < 0 || b < 0 || c < 0 || d < 0)
                return;
            if (field[from] < 0)
                indices.AddRange([a, c, b, a, d, c]);
            else
                indices.AddRange([a, b, c, a, c, d]);
        }
    }

    /// <summary>The middle of the points where the skin crosses the edges of a cell.</summary>
    static Vector3 Crossing(ReadOnlySpan<float> samples)
    {
        var sum = Vector3.Zero;
        var count = 0;
        for (var i = 0; i < 8; i++)
        for (var axis = 1; axis < 8; axis <<= 1)
        {
            var j = i | axis;
            if (j == i || samples[i] < 0 == samples[j] < 0)
                continue;
            sum += Vector3.Lerp(Corner(i), Corner(j), samples[i] / (samples[i] - samples[j]));
            count++;
        }
        return sum / count;

        static Vector3 Corner(int i) => new(i & 1, i >> 1 & 1, i >> 2);
    }

    /// <summary>Moves a point exactly onto the skin, and makes a vertex there.</summary>
    Vertex FinishVertex(Vector3 point, float cell)
    {
        for (var i = 0; i < 3; i++)
            point -= Normal(point) * Math.Clamp(Distance(point), -cell / 2, cell / 2);
        var (color, bones, weights) = LookUp(point);
        return new Vertex(point, Normal(point), color) { Bones = bones, Weights = weights };
    }

    /// <summary>Darkens the vertices of a mesh from which the sculpture hides the sky.</summary>
    public void Shade(Span<Vertex> vertices)
    {
        foreach (ref var vertex in vertices)
        {
            var open = 0f;
            for (var step = 1; step <= 4; step++)
                open +=
                    Math.Clamp(Distance(vertex.Position + vertex.Normal * (step * 0.05f)) / (step * 0.05f), 0, 1) / 4;
            vertex.Color = vertex.Color & 0xFFFFFF | (uint)(Math.Clamp(0.25f + 0.75f * open, 0, 1) * 255) << 24;
        }
    }

    /// <summary>Distance from a point to the skin; negative inside.</summary>
    public float Distance(Vector3 point)
    {
        var distance = 10f;
        foreach (var piece in pieces)
        {
            var shape = piece.Shape;
            var distanceToBounds = (point - shape.Center).Length() - shape.Reach;
            if (piece.Cut)
            {
                if (distanceToBounds < Far)
                    distance = -Melt(-distance, shape.Distance(point), piece.Blend);
            }
            else
                distance = Melt(
                    distance,
                    distanceToBounds > Far ? distanceToBounds : shape.Distance(point),
                    piece.Blend
                );
        }
        return distance;
    }

    static float Melt(float a, float b, float blend)
    {
        if (blend <= 0)
            return MathF.Min(a, b);
        var near = MathF.Max(blend - MathF.Abs(a - b), 0) / blend;
        return MathF.Min(a, b) - near * near * blend / 4;
    }

    Vector3 Normal(Vector3 point)
    {
        const float e = 0.002f;
        var slope = new Vector3(
            Distance(point + new Vector3(e, 0, 0)) - Distance(point - new Vector3(e, 0, 0)),
            Distance(point + new Vector3(0, e, 0)) - Distance(point - new Vector3(0, e, 0)),
            Distance(point + new Vector3(0, 0, e)) - Distance(point - new Vector3(0, 0, e))
        );
        return slope.LengthSquared() > 0 ? Vector3.Normalize(slope) : Vector3.UnitY;
    }

    /// <summary>Returns the colour of the nearest piece, and the four bones whose pieces are nearest.</summary>
    (uint color, uint bones, uint weights) LookUp(Vector3 point)
    {
        Span<(int bone, float share)> best = stackalloc (int, float)[4];
        best.Fill((-1, 0));
        var color = 0u;
        var nearest = float.MaxValue;
        foreach (var piece in pieces)
        {
            var distance = piece.Shape.Distance(point);
            if (piece.Cut)
                distance = MathF.Abs(distance) + 0.004f;
            if (distance < nearest)
            {
                nearest = distance;
                color = piece.Color;
            }
            if (piece.Cut)
                continue;
            var share = MathF.Pow(1 / (MathF.Max(distance, 0) + 0.015f), 3);
            var slot = -1;
            for (var i = 0; i < 4; i++)
                if (best[i].bone == piece.Bone)
                    slot = i;
            if (slot >= 0)
            {
                best[slot].share = MathF.Max(best[slot].share, share);
                continue;
            }
            var weakest = 0;
            for (var i = 1; i < 4; i++)
                if (best[i].share < best[weakest].share)
                    weakest = i;
            if (share > best[weakest].share)
                best[weakest] = (piece.Bone, share);
        }
        var total = 0f;
        foreach (var (_, share) in best)
            total += share;
        var bones = 0u;
        var weights = 0u;
        var given = 0u;
        var main = 0;
        for (var i = 1; i < 4; i++)
            if (best[i].share > best[main].share)
                main = i;
        for (var i = 0; i < 4; i++)
        {
            if (i == main || best[i].bone < 0)
                continue;
            var part = (uint)(best[i].share / total * 255);
            bones |= (uint)best[i].bone << i * 8;
            weights |= part << i * 8;
            given += part;
        }
        return (color, bones | (uint)Math.Max(best[main].bone, 0) << main * 8, weights | (255 - given) << main * 8);
    }
}
