namespace Pexa.Common.LocoStateMachine.Presets;

public struct HitInvincibilityPreset
{
    public HitType InvincibleToMask;

    /// <summary>Played when an attack is shrugged off.</summary>
    public ImpactEffectActionPreset OnInvincibleAttackedEffect;

    /// <summary>Whether all of these hit types are harmless, and the effect that shows it.</summary>
    public readonly bool HasHitType(HitType hitType, out ImpactEffectActionPreset effect)
    {
        var harmless = (InvincibleToMask.EnumValue & hitType.EnumValue) == hitType.EnumValue;
        effect = harmless ? OnInvincibleAttackedEffect : default;
        return harmless;
    }
}
