using System.Numerics;

namespace Pexa.Common.Combat;

/// <summary>The hit shapes of one kind of character, by attack collider type.</summary>
public sealed class AttackColliderContainer(Dictionary<int, AttackCollider> colliders)
{
    public readonly Dictionary<int, AttackCollider> AttackColliders = colliders;
}

/// <summary>One hit shape, in the frame of the character that strikes with it.</summary>
public readonly struct AttackCollider
{
    public enum ColliderType : byte { Box, Sphere, Capsule }

    public readonly ColliderType Type;
    public readonly Vector3 Size;
    public readonly Vector3 Center;
    public readonly float Radius;
    public readonly float Height;
    public readonly Quaternion Rotation;
    public readonly Vector3 Direction;

    AttackCollider(ColliderType type, Vector3 center, Quaternion rotation, Vector3 size = default, float radius = 0,
        float height = 0, Vector3 direction = default)
    {
        (Type, Center, Rotation) = (type, center, rotation);
        (Size, Radius, Height, Direction) = (size, radius, height, direction);
    }

    public static AttackCollider Box(Vector3 center, Vector3 size, Quaternion rotation) =>
        new(ColliderType.Box, center, rotation, size);

    public static AttackCollider Sphere(Vector3 center, float radius, Quaternion rotation) =>
        new(ColliderType.Sphere, center, rotation, radius: radius);

    /// <param name="axis">0 is X, 2 is Z, anything else Y.</param>
    public static AttackCollider Capsule(Vector3 center, float radius, float height, int axis, Quaternion rotation) =>
        new(ColliderType.Capsule, center, rotation, radius: radius, height: height,
            direction: axis switch { 0 => Vector3.UnitX, 2 => Vector3.UnitZ, _ => Vector3.UnitY });
}
