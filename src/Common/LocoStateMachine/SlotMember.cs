namespace Pexa.Common.LocoStateMachine;

/// <summary>On the machine of a level object: an entity within the object in a view slot. It is enabled and disabled
/// with the slot.</summary>
public readonly record struct SlotMember(int Slot, Entity Entity) : IBufferElement;

/// <summary>On the machine of a level object: a shape of the object in a view slot that belongs to a body which stays
/// when the slot is off. This body is either the platform that carries the object, or the machine's own body.</summary>
/// <param name="Response">Collision response of the shape while the slot is on.</param>
public readonly record struct SlotShape(int Slot, Entity Body, ColliderKey Key, CollisionResponse Response)
    : IBufferElement;
