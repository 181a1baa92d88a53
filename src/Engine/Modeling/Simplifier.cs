using System.Numerics;
using Engine.Rendering;

namespace Engine.Modeling;

/// <summary>Makes a rough mesh that is good enough to cast a shadow: vertices that share a small cell become one.
/// <see cref="MeshReduction"/> makes meshes that are seen.</summary>
public static class Simplifier
{
    /// <param name="cellSize">Length of a cell's edges, in the units of the mesh.</param>
    public static Mesh Coarser(Mesh mesh, float cellSize)
    {
        var indexOfKey = new Dictionary<(int x, int y, int z, uint color), int>();
        var mergedIndex = new int[mesh.Vertices.Length];
        var vertices = new List<Vertex>();
        var sums = new List<(Vector3 position, Vector3 normal, int count)>();
        for (var i = 0; i < mergedIndex.Length; i++)
        {
            var vertex = mesh.Vertices[i];
            var cell = vertex.Position / cellSize;
            // Light and dark vertices stay apart: eyes must not drown in a face.
            var color = vertex.Color & 0x808080;
            var key = ((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y), (int)MathF.Floor(cell.Z), color);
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
}
