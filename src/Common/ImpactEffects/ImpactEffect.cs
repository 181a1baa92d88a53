namespace Pexa.Common.ImpactEffects;

/// <summary>An effect that is being shown. The presentation plays it and sets its duration.</summary>
public struct ImpactEffect : IComponent
{
    public ImpactEffectCreateRequest Request;

    /// <summary>Duration in ticks; 0 until the presentation knows it.</summary>
    public int Duration;

    public readonly bool IsExpired(NetworkTick time, float maxPossibleDuration, float dt)
    {
        var maxTicks = (int)MathF.Round(maxPossibleDuration / dt);
        return time.TicksSince(Request.Start) >= (Duration > 0 && Duration < maxTicks ? Duration : maxTicks);
    }
}

public struct ReadyEffectTag : IComponent, IEnableable;

public struct PlayingEffectTag : IComponent, IEnableable;

/// <summary>Makes the visual of an effect follow its target. Added by the presentation.</summary>
public struct ImpactEffectFollowTarget : IComponent
{
    public Entity Target;
    public bool UseBone;
    public int Bone;
    public Vector3 PositionOffset;
    public Quaternion RotationOffset;
}

/// <summary>Singleton with settings for all effects.</summary>
public struct ImpactEffectsConfig : IComponent
{
    /// <summary>Maximum duration of an effect, in seconds.</summary>
    public float EffectMaxDuration;
    public bool DisableEffectsPooling;
}
