using System.Numerics;

namespace Engine.Physics;

/// <summary>Triangles with a tree over them.</summary>
sealed class TriangleMesh
{
    public readonly BoundsTree Tree = new();
    public TriangleMesh(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indexes) => throw new NotImplementedException();
}

sealed class BoundsTree { public Aabb Bounds; }
