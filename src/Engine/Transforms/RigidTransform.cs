/*
 * Combines rotation and translation, rotating first and then moving; the inverse operations undo
 * the two in the opposite order.
 */
using System.Numerics;

namespace Engine.Transforms;

/// <summary>A position and a rotation, without scale.</summary>
public struct RigidTransform(Quaternion rot, Vector3 pos)
{
    public Quaternion rot = rot;
    public Vector3 pos = pos;

    public static RigidTransform Identity => new(Quaternion.Identity, Vector3.Zero);

    public readonly Vector3 Apply(Vector3 point) => Vector3.Transform(point, rot) + pos;

    public readonly Vector3 ApplyInverse(Vector3 point) => Vector3.Transform(point - pos, Quaternion.Inverse(rot));

    public readonly RigidTransform Apply(in RigidTransform child) => new(rot * child.rot, Apply(child.pos));

    public readonly RigidTransform Inverse()
    {
        var inverseRotation = Quaternion.Inverse(rot);
        // The offset must be turned back too. Without rotation, (1, 2, 3) simply becomes (-1, -2,
        // -3).
        return new RigidTransform(inverseRotation, Vector3.Transform(-pos, inverseRotation));
    }
}
