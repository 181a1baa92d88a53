namespace Pexa.Common.Combat;

/// <summary>The hit shapes of one kind of character, by attack collider type.</summary>
public sealed class AttackColliderContainer(Dictionary<int, AttackCollider> colliders)
{
    public readonly Dictionary<int, AttackCollider> AttackColliders = colliders;
}

/// <summary>One hit shape, in the frame of the character that strikes with it.</summary>
public readonly struct AttackCollider()
{
    public enum ColliderType : byte
    {
        Box,
        Sphere,
        Capsule,
    }

    public ColliderType Type { get; init; } = ColliderType.Sphere;

    /// <summary>Of a box.</summary>
    public Vector3 Size { get; init; }
    public Vector3 Center { get; init; }
    public float Radius { get; init; }

    /// <summary>Of a capsule, from end to end.</summary>
    public float Height { get; init; }
    public Quaternion Rotation { get; init; } = Quaternion.Identity;

    /// <summary>Of a capsule: its axis, of length 1.</summary>
    public Vector3 Direction { get; init; } = Vector3.UnitY;
}
