namespace Pexa.Common.LocoStateMachine.Presets;

public struct HitInvincibilityPreset
{
    public HitType InvincibleToMask;

    /// <summary>Effect that is played when an attack has no effect.</summary>
    public ImpactEffectActionPreset OnInvincibleAttackedEffect;

    /// <summary>Whether the character is invincible to all bits of a hit type, and the effect for that.</summary>
    public readonly bool HasHitType(HitType hitType, out ImpactEffectActionPreset effect)
    {
        var isInvincible = (InvincibleToMask.EnumValue & hitType.EnumValue) == hitType.EnumValue;
        effect = isInvincible ? OnInvincibleAttackedEffect : default;
        return isInvincible;
    }
}
