namespace Pexa.Common.Character.Checkers.Components;

/// <summary>The capsule that all probes of a character use, and the categories that the character collides
/// with.</summary>
public struct ColliderInfo : IComponent
{
    public CapsuleGeometry Collider;
    public CollisionFilter CharacterCollisionFilter;

    /// <summary>Share of its height that the character keeps in a low state.</summary>
    public float DuckedShare;

    /// <summary>The filter for the character's probes. Collision groups play no part in it.</summary>
    public readonly CollisionFilter Filter => CharacterCollisionFilter with { GroupIndex = 0 };
}
