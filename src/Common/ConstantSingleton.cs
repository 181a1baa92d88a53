namespace Pexa.Common;

/// <summary>Singleton with constants of the game.</summary>
public struct ConstantSingleton : IComponent
{
    /// <summary>Seconds for which a dropped item can't be taken.</summary>
    public float PickupDelayAfterDrop;

    /// <summary>Position of a dropped item, in the space of the character who drops it.</summary>
    public Vector3 PickupDropOffset;
    public float ShotDecalLifeTimes;
    public float HitScanProjectilesTrailSpeed;
    public float HitScanProjectilesTrailLifeTime;

    /// <summary>Seconds for which an effect of an animation counts as played.</summary>
    public float AnimationFXTimeThreshold;

    /// <summary>Maximum distance at which a spline is found.</summary>
    public float MaxDispanceToSpline;
    public uint CharacterLayer;
    public uint GroundLayer;
}
