namespace Pexa.Common.ImpactEffects;

/// <summary>An effect that is being shown. The presentation finds it ready, plays it and fills in its length.</summary>
public struct ImpactEffect : IComponent
{
    public ImpactEffectCreateRequest Request;

    /// <summary>In ticks; 0 until the presentation knows.</summary>
    public int Duration;

    public readonly bool IsExpired(NetworkTick time, float maxPossibleDuration, float dt)
    {
        var most = (int)MathF.Round(maxPossibleDuration / dt);
        return time.TicksSince(Request.Start) >= (Duration > 0 && Duration < most ? Duration : most);
    }
}

public struct ReadyEffectTag : IComponent, IEnableable;

public struct PlayingEffectTag : IComponent, IEnableable;

/// <summary>Keeps the visual of an effect on its target. Added by the presentation.</summary>
public struct ImpactEffectFollowTarget : IComponent
{
    public Entity Target;
    public bool UseBone;
    public int Bone;
    public Vector3 PositionOffset;
    public Quaternion RotationOffset;
}

/// <summary>One a world.</summary>
public struct ImpactEffectsConfig : IComponent
{
    /// <summary>Seconds; no effect lives longer.</summary>
    public float EffectMaxDuration;
    public bool DisableEffectsPooling;
}
