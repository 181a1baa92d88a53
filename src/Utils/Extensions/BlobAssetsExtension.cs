using System.Numerics;
using Engine.Physics;

namespace Pexa.Utils.Extensions;

public static class BlobAssetsExtension
{
    /// <summary>Creates an upright capsule.</summary>
    public static CapsuleGeometry Create(Vector3 center, float height, float radius)
    {
        var half = new Vector3(0, height / 2 - radius, 0);
        return new CapsuleGeometry(center - half, center + half, radius);
    }

    /// <summary>Creates an upright capsule with the centre, height and radius of a cylinder.</summary>
    public static CapsuleGeometry Create(in CylinderGeometry collider) =>
        Create(collider.Center, collider.Height, collider.Radius);
}
