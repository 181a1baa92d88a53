/*
 * Describes what touching a hazard does: RedObject goes with the index of a death text,
 * PushCollider with the attack, hit and cooldown.
 */
namespace Pexa.Common.Triggers;

public enum SpecialObjectType
{
    RedObject,
    PushCollider,
}

/// <summary>A hazard of the level.</summary>
public struct SpecialObject : IComponent
{
    public SpecialObjectType Type;
    public AttackType AttackType;
    public HitType HitType;
    public int DeathInfoIndex;
    public float Cooldown;

    public readonly bool HasCooldown => Cooldown > 0;
}
