namespace Pexa.Common.MovingPlatform;

/// <summary>The timetable of a platform. Never changes.</summary>
/// <param name="BlobArray">By ascending tick.</param>
/// <param name="SpeedCurves">How legs are gone through; entries name them by index.</param>
public sealed record MovingPlatformWaypointPool(
    MovingPlatformWaypointData[] BlobArray,
    MovingPlatformLinearCurve[] SpeedCurves
);

/// <summary>Where a platform is at one tick of its timetable. A stop is two entries alike.</summary>
public struct MovingPlatformWaypointData()
{
    public bool SpawnEffectsAsChild;

    /// <summary>-1 goes at an even speed.</summary>
    public int CurveSpeedIndex = -1;

    /// <summary>Number of the authored waypoint; -1 for an entry that is no waypoint.</summary>
    public int IndexWithoutWait;

    /// <summary>Counted from the start of the loop.</summary>
    public NetworkTick Tick;
    public Vector3 Position;
    public Quaternion Rotation = Quaternion.Identity;

    /// <summary>Played whenever the platform is here.</summary>
    public ImpactEffectActionPreset Effect;
}
