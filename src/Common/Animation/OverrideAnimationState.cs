namespace Pexa.Common.Animation;

/// <summary>The clips that replace those in the attack and taunt slots of a character's animator.</summary>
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
