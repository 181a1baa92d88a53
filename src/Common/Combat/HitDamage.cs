namespace Pexa.Common.Combat;

/// <summary>Request: a character was hit. A hit kills or does no damage at all.</summary>
public struct HitDamage : IComponent
{
    public AttackType AttackType;
    public Entity DamagedCharacter;
    public bool AttackShouldKillEnemy;
}
