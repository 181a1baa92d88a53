namespace Pexa.Common.MovingPlatform;

/// <summary>The timetable of a platform. It never changes.</summary>
/// <param name="BlobArray">Entries, sorted by tick.</param>
/// <param name="SpeedCurves">Curves for the movement between waypoints. Entries refer to them by index.</param>
public sealed record MovingPlatformWaypointPool(
    MovingPlatformWaypointData[] BlobArray,
    MovingPlatformLinearCurve[] SpeedCurves
);

/// <summary>Pose of a platform at one tick of its timetable. A stop consists of two equal entries.</summary>
public struct MovingPlatformWaypointData()
{
    public bool SpawnEffectsAsChild;

    /// <summary>Index of the curve; -1 for a constant speed.</summary>
    public int CurveSpeedIndex = -1;

    /// <summary>Index of the authored waypoint; -1 for an entry that is none.</summary>
    public int IndexWithoutWait;

    /// <summary>Tick since the start of the loop.</summary>
    public NetworkTick Tick;
    public Vector3 Position;
    public Quaternion Rotation = Quaternion.Identity;

    /// <summary>Effect that is played each time the platform arrives.</summary>
    public ImpactEffectActionPreset Effect;
}
