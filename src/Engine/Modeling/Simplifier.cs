using System.Numerics;
using Engine.Rendering;

namespace Engine.Modeling;

/// <summary>Makes simpler meshes to be shown at a distance. Vertices in the same small cell become a single
/// one.</summary>
public static class Simplifier
{
    public static Mesh Coarser(Mesh mesh, float cell)
    {
        var cells = new Dictionary<(int x, int y, int z, uint color), int>();
        var merged = new int[mesh.Vertices.Length];
        var vertices = new List<Vertex>();
        var sums = new List<(Vector3 position, Vector3 normal, int count)>();
        for (var i = 0; i < merged.Length; i++)
        {
            var vertex = mesh.Vertices[i];
            var cellPosition = vertex.Position / cell;
            // Light and dark vertices are not merged, so that eyes can still be seen in a face.
            var key = (
                (int)MathF.Floor(cellPosition.X),
                (int)MathF.Floor(cellPosition.Y),
                (int)MathF.Floor(cellPosition.Z),
                vertex.Color & 0x808080
            );
            if (!cells.TryGetValue(key, out var index))
            {
                cells[key] = index = vertices.Count;
                vertices.Add(vertex);
                sums.Add(default);
            }
            merged[i] = index;
            sums[index] = (
                sums[index].position + vertex.Position,
                sums[index].normal + vertex.Normal,
                sums[index].count + 1
            );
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
            var a = merged[mesh.Indices[i]];
            var b = merged[mesh.Indices[i + 1]];
            var c = merged[mesh.Indices[i + 2]];
            if (a != b && b != c && c != a)
                indices.AddRange([a, b, c]);
        }
        return new Mesh(mesh.Name, [.. vertices], [.. indices]);
    }
}
