using System.Numerics;
using Engine.Entities;
using Engine.Netcode;

namespace Engine.Physics;

/// <summary>Puts an entity into the physics world. The collider may be shared; change one only after
/// <see cref="MakeUnique"/>.</summary>
public struct PhysicsCollider(Collider? value) : IComponent
{
    public Collider? Value = value;

    public readonly bool IsValid => Value != null;

    /// <summary>True when no other entity uses the collider.</summary>
    public readonly bool IsUniqueTo(Entity entity) => Value != null && Value.Owner == entity;

    /// <summary>Gives the entity a collider of its own, unless it has one.</summary>
    public Collider? MakeUnique(Entity entity) =>
        Value == null || IsUniqueTo(entity) ? Value : Value = Value.Clone(entity);
}

/// <summary>Names the entity that a child of a compound collider came from.</summary>
public struct ColliderKeyEntityPair(ColliderKey key, Entity entity) : IBufferElement
{
    public ColliderKey Key = key;
    public Entity Entity = entity;
}

/// <summary>Moves an entity by itself, each tick. Bodies without it stand still or are moved by others; two of those
/// never raise an event together.</summary>
[Sync]
public struct PhysicsVelocity(Vector3 linear, Vector3 angular = default) : IComponent
{
    /// <summary>Metres a second.</summary>
    [Sync(Quantization = 1000)]
    public Vector3 Linear = linear;

    /// <summary>Radians a second about the world's axes.</summary>
    [Sync(Quantization = 1000)]
    public Vector3 Angular = angular;
}

/// <summary>Makes a body with a velocity give way when pushed; without it nothing pushes the body.</summary>
public struct PhysicsMass(float mass) : IComponent
{
    public float Mass = mass;
    public readonly float Inverse => Mass > 0 ? 1 / Mass : 0;
}

/// <summary>How strongly gravity pulls; a body with a velocity and without this feels all of it when it has a
/// <see cref="PhysicsMass"/>, and none otherwise.</summary>
public struct GravityFactor(float value) : IComponent
{
    public float Value = value;
}

/// <summary>Rules of the physics step. One a world; without it the defaults hold.</summary>
public struct PhysicsStep() : IComponent
{
    public Vector3 Gravity = new(0, -9.81f, 0);
}

/// <summary>Two bodies touched in this tick, and at least one of them only wants to know. Entity A is the lower
/// one.</summary>
public struct TriggerEvent
{
    public Entity EntityA,
        EntityB;
    public int BodyIndexA,
        BodyIndexB;
    public ColliderKey ColliderKeyA,
        ColliderKeyB;
}

/// <summary>Two solid bodies touched in this tick, and at least one of them wants to know. Entity A is the lower
/// one.</summary>
public struct CollisionEvent
{
    public Entity EntityA,
        EntityB;
    public int BodyIndexA,
        BodyIndexB;
    public ColliderKey ColliderKeyA,
        ColliderKeyB;
    public Vector3 Position;

    /// <summary>From B to A.</summary>
    public Vector3 Normal;
}
