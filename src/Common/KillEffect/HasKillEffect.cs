namespace Pexa.Common.KillEffect.Components;

/// <summary>On a character that can be seen to fall to another.</summary>
[Sync]
public struct HasKillEffect : IComponent
{
    [Sync]
    public NetworkTick KillEffectEnableTick;

    /// <summary>What shows the effect; each client has its own.</summary>
    public Entity KillEffect;

    public readonly bool EffectEnabled => KillEffectEnableTick.IsValid;
}

/// <summary>The least time that a kill effect stays on, in seconds. One a world.</summary>
public struct KillEffectMaxLifeTimeDuration : IComponent
{
    public float Value;
}
