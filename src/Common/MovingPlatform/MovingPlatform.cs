namespace Pexa.Common.MovingPlatform;

/// <summary>A platform that moves by a timetable. Its pose depends only on the tick and on the start of its loop. So it
/// is the same in all worlds, however often a tick is replayed.</summary>
[Sync]
public partial struct MovingPlatform : IComponent
{
    /// <summary>Whether the platform has been sent to a waypoint and is moving there. Meanwhile the timetable is
    /// ignored.</summary>
    [Sync]
    public bool IsForceMovingByAction;

    [Sync]
    public bool ReachePointInThisFrame;

    [Sync]
    public bool PausedByLocoStateMachine;

    /// <summary>Whether the platform has not moved since the last tick.</summary>
    [Sync]
    public bool IsWaiting;

    /// <summary>Whether the platform was teleported, in which case its view must not be interpolated.</summary>
    public bool isTeleporting;

    /// <summary>Whether the platform stops at each waypoint until it is started again.</summary>
    public bool DisableAutomovement;

    /// <summary>Whether the platform is paused at the start of the level.</summary>
    public bool InitializePaused;
    public EPlatformMode Mode;

    /// <summary>Tick at which the present timetable loop began, shifted by pauses.</summary>
    [Sync]
    public NetworkTick StartMoveTick;

    /// <summary>Tick at which the platform was paused; invalid while it moves. If it equals
    /// <see cref="StartMoveTick"/>, the platform is held at its start.</summary>
    [Sync]
    public NetworkTick PauseMoveTick;
    public MovingPlatformWaypointPool? WayPoints;

    /// <summary>Index of the last waypoint reached; -1 while the platform moves to one that it was sent to.</summary>
    public int WaypointIndex;

    /// <summary>Rotation about the platform's own up axis, in degrees a second.</summary>
    public float VerticalRotationSpeed;

    /// <summary>Duration of the timetable in ticks.</summary>
    public int FullTimeLoop;
    public Quaternion StartRotation;
    public RigidTransform CurrentFixedRateTransform;
    public RigidTransform PreviousFixedRateTransform;

    public readonly ReadOnlySpan<MovingPlatformWaypointData> Timetable => WayPoints?.BlobArray;
}
