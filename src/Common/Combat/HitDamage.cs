namespace Pexa.Common.Combat;

/// <summary>Request to damage a character who was hit. A hit either kills or does no damage at all.</summary>
public struct HitDamage : IComponent
{
    public AttackType AttackType;
    public Entity DamagedCharacter;
    public bool AttackShouldKillEnemy;
}
