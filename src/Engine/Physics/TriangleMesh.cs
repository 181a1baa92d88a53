/*
 * Builds the triangle array and bounds tree that searches of a mesh collider walk. The constructor
 * drops triangles without a usable normal, marks smooth edges while the list is still in mesh
 * order, and then stores the triangles in tree order. An item number from the tree is therefore an
 * index into Triangles, and Key leads back to the mesh.
 */
using System.Numerics;

namespace Engine.Physics;

/// <summary>The triangles of a mesh collider, in the order of the tree that contains them.</summary>
sealed class TriangleMesh
{
    public readonly BoundsTree Tree;
    public readonly Triangle[] Triangles;

    public TriangleMesh(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indexes)
    {
        var count = indexes.Length / 3;
        if (count >= 1 << ColliderKey.TriangleBits)
            throw new ArgumentException($"A mesh collider can't have {count} triangles.");
        var all = new List<(Triangle triangle, int key)>(count);
        for (var i = 0; i < count; i++)
        {
            var triangle = new Triangle(
                vertices[indexes[i * 3]],
                vertices[indexes[i * 3 + 1]],
                vertices[indexes[i * 3 + 2]]
            );
            // A triangle without area has a NaN normal. It is left out, but the others keep their
            // number from the index list as key.
            if (float.IsFinite(triangle.Normal.X))
                all.Add((triangle, i));
        }
        MarkSmoothEdges(all);
        var boxes = new Aabb[all.Count];
        for (var i = 0; i < boxes.Length; i++)
            boxes[i] = Aabb
                .Empty.Including(all[i].triangle.A)
                .Including(all[i].triangle.B)
                .Including(all[i].triangle.C);
        Tree = new BoundsTree(boxes);
        Triangles = new Triangle[boxes.Length];
        for (var i = 0; i < boxes.Length; i++)
            Triangles[i] = all[Tree.Order[i]].triangle with { Key = all[Tree.Order[i]].key };
    }

    /// <summary>Marks edges beyond which the surface continues flat or upwards, and corners that only have such edges.
    /// They can't be touched by themselves, so that a body which slides over them doesn't catch on them.</summary>
    static void MarkSmoothEdges(List<(Triangle triangle, int key)> all)
    {
        var edges = new Dictionary<(Vector3, Vector3), (int triangle, int edge)>();
        // Edges are stored with their direction. Neighbours with the same winding run along a
        // shared edge in opposite directions, so each finds the other by swapping the corners.
        for (var i = 0; i < all.Count; i++)
        for (var edge = 0; edge < 3; edge++)
            edges.TryAdd((all[i].triangle[edge], all[i].triangle[(edge + 1) % 3]), (i, edge));
        var sharp = new HashSet<Vector3>();
        for (var i = 0; i < all.Count; i++)
        {
            var triangle = all[i].triangle;
            for (var edge = 0; edge < 3; edge++)
            {
                if (ContinuesSmoothly(triangle, edge))
                {
                    triangle.Smooth |= 1 << edge;
                    continue;
                }
                sharp.Add(triangle[edge]);
                sharp.Add(triangle[(edge + 1) % 3]);
            }
            all[i] = (triangle, all[i].key);
        }
        // Needs a second pass, because a corner is only smooth if no triangle at all has put it in
        // sharp.
        for (var i = 0; i < all.Count; i++)
        {
            var triangle = all[i].triangle;
            for (var corner = 0; corner < 3; corner++)
                if (!sharp.Contains(triangle[corner]))
                    triangle.Smooth |= Triangle.SmoothCorner << corner;
            all[i] = (triangle, all[i].key);
        }

        bool ContinuesSmoothly(in Triangle triangle, int edge)
        {
            if (!edges.TryGetValue((triangle[(edge + 1) % 3], triangle[edge]), out var other))
                return false;
            // The neighbour's corner opposite the shared edge: for edge 1, between corners 1 and
            // 2, it is corner 0.
            var beyond = all[other.triangle].triangle[(other.edge + 2) % 3] - triangle[edge];
            // Allows a slight drop: a corner at distance 1 may lie just under 0.002 below the
            // plane.
            return Vector3.Dot(triangle.Normal, beyond) > -0.002f * beyond.Length();
        }
    }
}
