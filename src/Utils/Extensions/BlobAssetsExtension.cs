using System.Numerics;
using Engine.Physics;

namespace Pexa.Utils.Extensions;

public static class BlobAssetsExtension
{
    /// <summary>An upright capsule.</summary>
    public static CapsuleGeometry Create(Vector3 center, float height, float radius)
    {
        var half = new Vector3(0, height / 2 - radius, 0);
        return new CapsuleGeometry(center - half, center + half, radius);
    }

    /// <summary>The upright capsule of the same centre, height and radius.</summary>
    public static CapsuleGeometry Create(in CylinderGeometry collider) =>
        Create(collider.Center, collider.Height, collider.Radius);
}
