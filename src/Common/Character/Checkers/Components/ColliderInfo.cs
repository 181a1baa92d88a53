using Engine.Entities;
using Engine.Physics;

namespace Pexa.Common.Character.Checkers.Components;

/// <summary>The capsule that every probe of a character uses, and what the character collides with.</summary>
public struct ColliderInfo : IComponent
{
    public CapsuleGeometry Collider;
    public CollisionFilter CharacterCollisionFilter;
}
