namespace Pexa.Common.Character.Checkers.Components;

/// <summary>The capsule that every probe of a character uses, and what the character collides with.</summary>
public struct ColliderInfo : IComponent
{
    public CapsuleGeometry Collider;
    public CollisionFilter CharacterCollisionFilter;

    /// <summary>How much of its height the character keeps in a low state.</summary>
    public float DuckedShare;

    /// <summary>The character's filter as its probes use it: groups play no part.</summary>
    public readonly CollisionFilter Filter => CharacterCollisionFilter with { GroupIndex = 0 };
}
