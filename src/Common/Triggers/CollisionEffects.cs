namespace Pexa.Common.Triggers;

/// <summary>On a hazard: the effects that are shown when a character touches it. A pushing hazard needs exactly one
/// entry, which also defines the direction of the push.</summary>
public struct CollisionEffects : IComponent
{
    public CollisionEffectData[]? Data;
}

public struct CollisionEffectData
{
    public ImpactEffectActionPreset HitEffect;
    public PositionRule PositionRule;
    public RotationRule RotationRule;
}

public enum PositionRule
{
    ObjectRelative,
    CollisionPointOnDominantAxisLine,
    CollisionPointOnPlaneWithNormalAxisUp,
    CollisionPointOnPlaneWithNormalAxisForward,
    CollisionPointOnPlaneWithNormalAxisRight,
}

public enum RotationRule
{
    ObjectRelative,
    CollisionRelative,
}

/// <summary>On a hazard: element n is the last tick at which it pushed the character with identity n.</summary>
[Sync]
public struct SpecialObjectCooldownElement : IBufferElement
{
    public NetworkTick LastTick;
}
