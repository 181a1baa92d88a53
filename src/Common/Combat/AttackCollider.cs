namespace Pexa.Common.Combat;

/// <summary>The attack shapes of one kind of character, by the type of the attack collider.</summary>
public sealed class AttackColliderContainer(Dictionary<int, AttackCollider> colliders)
{
    public readonly Dictionary<int, AttackCollider> AttackColliders = colliders;
}

/// <summary>Shape that an attack hits, in the space of the attacking character.</summary>
public readonly struct AttackCollider()
{
    public enum ColliderType : byte
    {
        Box,
        Sphere,
        Capsule,
    }

    public ColliderType Type { get; init; } = ColliderType.Sphere;

    /// <summary>Size of a box.</summary>
    public Vector3 Size { get; init; }
    public Vector3 Center { get; init; }
    public float Radius { get; init; }

    /// <summary>Height of a capsule, from end to end.</summary>
    public float Height { get; init; }
    public Quaternion Rotation { get; init; } = Quaternion.Identity;

    /// <summary>Direction of a capsule's axis, normalised.</summary>
    public Vector3 Direction { get; init; } = Vector3.UnitY;
}
