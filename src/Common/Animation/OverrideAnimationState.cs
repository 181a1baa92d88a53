namespace Pexa.Common.Animation;

/// <summary>The clips that a character's animator plays in place of its own in the attack and taunt slots.</summary>
[Sync]
public struct OverrideAnimationState : IComponent
{
    [Sync]
    public Hash128 AttackSlot1;

    [Sync]
    public Hash128 AttackSlot2;

    [Sync]
    public Hash128 TauntSlot;
}
