namespace Pexa.Common.KillEffect.Components;

/// <summary>On a character: whether the effect of being killed by another character is shown.</summary>
[Sync]
public struct HasKillEffect : IComponent
{
    [Sync]
    public NetworkTick KillEffectEnableTick;

    /// <summary>Entity that shows the effect; each client has its own.</summary>
    public Entity KillEffect;

    public readonly bool EffectEnabled => KillEffectEnableTick.IsValid;
}

/// <summary>Singleton with the minimum duration of a kill effect, in seconds.</summary>
public struct KillEffectMaxLifeTimeDuration : IComponent
{
    public float Value;
}
