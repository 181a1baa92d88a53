using System.Numerics;

namespace Engine.Physics;

/// <summary>A convex solid with flat faces.</summary>
sealed class Hull
{
    public Aabb Bounds;
    public static Hull Box(in BoxGeometry box) => throw new NotImplementedException();
    public static Hull Cylinder(in CylinderGeometry cylinder) => throw new NotImplementedException();
    public static Hull Around(ReadOnlySpan<Vector3> points) => throw new NotImplementedException();
}
