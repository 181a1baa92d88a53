using System.Numerics;
using Engine.Rendering;

namespace Engine.Modeling;

/// <summary>Makes a mesh with fewer triangles, for the distance: vertices that share a small cell become one.</summary>
public static class Simplifier
{
    /// <param name="cellSize">Length of a cell's edges, in the units of the mesh.</param>
    /// <param name="keepsEdges">Sharp edges stay sharp, as toys and coins need them. Characters are round, and take fewer triangles without.</param>
    public static Mesh Coarser(Mesh mesh, float cellSize, bool keepsEdges = false)
    {
        var indexOfKey = new Dictionary<(int x, int y, int z, uint color, int side), int>();
        var mergedIndex = new int[mesh.Vertices.Length];
        var vertices = new List<Vertex>();
        var sums = new List<(Vector3 position, Vector3 normal, int count)>();
        for (var i = 0; i < mergedIndex.Length; i++)
        {
            var vertex = mesh.Vertices[i];
            var cell = vertex.Position / cellSize;
            // Light and dark vertices stay apart: eyes must not drown in a face.
            var color = vertex.Color & 0x808080;
            var side = keepsEdges ? SideOf(vertex.Normal) : 0;
            var key = ((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y), (int)MathF.Floor(cell.Z), color, side);
            if (!indexOfKey.TryGetValue(key, out var index))
            {
                indexOfKey[key] = index = vertices.Count;
                vertices.Add(vertex);
                sums.Add(default);
            }
            mergedIndex[i] = index;
            var sum = sums[index];
            sums[index] = (sum.position + vertex.Position, sum.normal + vertex.Normal, sum.count + 1);
        }

        for (var i = 0; i < sums.Count; i++)
        {
            var (position, normal, count) = sums[i];
            vertices[i] = vertices[i] with
            {
                Position = position / count,
                Normal = normal.LengthSquared() > 1e-6f ? Vector3.Normalize(normal) : vertices[i].Normal,
            };
        }
        if (keepsEdges)
            CloseGaps(vertices, cellSize);

        var indices = new List<int>();
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var a = mergedIndex[mesh.Indices[i]];
            var b = mergedIndex[mesh.Indices[i + 1]];
            var c = mergedIndex[mesh.Indices[i + 2]];
            if (a != b && b != c && c != a)
                indices.AddRange([a, b, c]);
        }
        return new Mesh(mesh.Name, [.. vertices], [.. indices]);
    }

    /// <summary>The direction that a normal points in most, from 0 to 5.</summary>
    static int SideOf(Vector3 normal)
    {
        var size = Vector3.Abs(normal);
        if (size.X >= size.Y && size.X >= size.Z)
            return normal.X < 0 ? 1 : 0;
        if (size.Y >= size.Z)
            return normal.Y < 0 ? 3 : 2;
        return normal.Z < 0 ? 5 : 4;
    }

    /// <summary>The sides that meet at an edge have been averaged apart from each other. What is left in one cell comes to one position.</summary>
    static void CloseGaps(List<Vertex> vertices, float cellSize)
    {
        var cells = vertices
            .Select((vertex, index) => (Cell: CellOf(vertex.Position), Index: index))
            .GroupBy(entry => entry.Cell, entry => entry.Index);
        foreach (var cell in cells.ToList())
        {
            var sum = Vector3.Zero;
            foreach (var index in cell)
                sum += vertices[index].Position;
            foreach (var index in cell)
                vertices[index] = vertices[index] with { Position = sum / cell.Count() };
        }

        (int, int, int) CellOf(Vector3 position) =>
            (
                (int)MathF.Floor(position.X / cellSize),
                (int)MathF.Floor(position.Y / cellSize),
                (int)MathF.Floor(position.Z / cellSize)
            );
    }
}
