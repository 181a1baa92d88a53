using System.Numerics;
using Engine.Entities;
using Engine.Netcode;

namespace Engine.Physics;

/// <summary>Adds an entity to the physics world. Several entities may share the collider. Call <see cref="MakeUnique"/>
/// before changing it.</summary>
public struct PhysicsCollider(Collider? value) : IComponent
{
    public Collider? Value = value;

    public readonly bool IsValid => Value != null;

    /// <summary>True when no other entity uses the collider.</summary>
    public readonly bool IsUniqueTo(Entity entity) => Value != null && Value.Owner == entity;

    /// <summary>Gives the entity its own copy of the collider, unless it has one.</summary>
    public Collider? MakeUnique(Entity entity) =>
        Value == null || IsUniqueTo(entity) ? Value : Value = Value.Clone(entity);
}

/// <summary>Tells which entity a child of a compound collider came from.</summary>
public struct ColliderKeyEntityPair(ColliderKey key, Entity entity) : IBufferElement
{
    public ColliderKey Key = key;
    public Entity Entity = entity;
}

/// <summary>Lets the physics step move an entity in each tick. Bodies without it stand still, or are moved by other
/// systems; two of these never raise an event together.</summary>
[Sync]
public struct PhysicsVelocity(Vector3 linear, Vector3 angular = default) : IComponent
{
    /// <summary>Velocity in metres per second.</summary>
    [Sync(Quantization = 1000)]
    public Vector3 Linear = linear;

    /// <summary>Rotation around the world's axes, in radians per second.</summary>
    [Sync(Quantization = 1000)]
    public Vector3 Angular = angular;
}

/// <summary>Lets other bodies push a body that has a velocity. Without it nothing can push the body.</summary>
public struct PhysicsMass(float mass) : IComponent
{
    public float Mass = mass;
    public readonly float Inverse => Mass > 0 ? 1 / Mass : 0;
}

/// <summary>How strongly gravity affects a body with a velocity. Without this component the factor is 1 if the body has
/// a <see cref="PhysicsMass"/>, and 0 otherwise.</summary>
public struct GravityFactor(float value) : IComponent
{
    public float Value = value;
}

/// <summary>Singleton with settings of the physics step. A world without it uses the default values.</summary>
public struct PhysicsStep() : IComponent
{
    public Vector3 Gravity = new(0, -9.81f, 0);
}

/// <summary>Raised when two bodies touched in this tick, and at least one of them is a trigger. Entity A is the one
/// with the lower index.</summary>
public struct TriggerEvent
{
    public Entity EntityA,
        EntityB;
    public int BodyIndexA,
        BodyIndexB;
    public ColliderKey ColliderKeyA,
        ColliderKeyB;
}

/// <summary>Raised when two solid bodies touched in this tick, and the material of at least one asks for it. Entity A
/// is the one with the lower index.</summary>
public struct CollisionEvent
{
    public Entity EntityA,
        EntityB;
    public int BodyIndexA,
        BodyIndexB;
    public ColliderKey ColliderKeyA,
        ColliderKeyB;
    public Vector3 Position;

    /// <summary>Points from B to A.</summary>
    public Vector3 Normal;
}
