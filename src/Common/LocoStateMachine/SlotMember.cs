namespace Pexa.Common.LocoStateMachine;

/// <summary>On a machine of a level: an entity that lies within the object in one of its slots, and goes and comes with
/// it.</summary>
public readonly record struct SlotMember(int Slot, Entity Entity) : IBufferElement;

/// <summary>On a machine of a level: a shape of the object in one of its slots, in a body that stays when the slot is
/// off. That is the platform which carries the object, or the machine's own body.</summary>
/// <param name="Response">What it does while the slot is on.</param>
public readonly record struct SlotShape(int Slot, Entity Body, ColliderKey Key, CollisionResponse Response)
    : IBufferElement;
