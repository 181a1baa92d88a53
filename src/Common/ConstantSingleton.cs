namespace Pexa.Common;

/// <summary>Numbers that hold for the whole game. One a world.</summary>
public struct ConstantSingleton : IComponent
{
    /// <summary>Seconds for which a dropped item can't be taken.</summary>
    public float PickupDelayAfterDrop;

    /// <summary>Where a dropped item is put, in the frame of who drops it.</summary>
    public Vector3 PickupDropOffset;
    public float ShotDecalLifeTimes;
    public float HitScanProjectilesTrailSpeed;
    public float HitScanProjectilesTrailLifeTime;

    /// <summary>Seconds for which an effect of an animation counts as played.</summary>
    public float AnimationFXTimeThreshold;

    /// <summary>No spline is reported as farther away.</summary>
    public float MaxDispanceToSpline;
    public uint CharacterLayer;
    public uint GroundLayer;
}
