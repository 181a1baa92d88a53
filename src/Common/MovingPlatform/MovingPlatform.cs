namespace Pexa.Common.MovingPlatform;

/// <summary>Moves by a timetable. Where it is at a tick follows from that tick and the one at which its loop began, so
/// every world has it at the same place, however often a tick is played.</summary>
[Sync, RollsBack]
public partial struct MovingPlatform : IComponent
{
    /// <summary>On its way to a waypoint that somebody sent it to; the timetable waits.</summary>
    [Sync]
    public bool IsForceMovingByAction;

    [Sync]
    public bool ReachePointInThisFrame;

    [Sync]
    public bool PausedByLocoStateMachine;

    /// <summary>It has not moved since the last tick.</summary>
    [Sync]
    public bool IsWaiting;

    /// <summary>It was put elsewhere at once: the picture must not slide there.</summary>
    public bool isTeleporting;

    /// <summary>Stops at each waypoint until it is started again.</summary>
    public bool DisableAutomovement;

    /// <summary>Starts the level standing.</summary>
    public bool InitializePaused;
    public EPlatformMode Mode;

    /// <summary>When its loop began, or would have.</summary>
    [Sync]
    public NetworkTick StartMoveTick;

    /// <summary>Invalid while it runs. The same as <see cref="StartMoveTick"/>: held at its start.</summary>
    [Sync]
    public NetworkTick PauseMoveTick;
    public MovingPlatformWaypointPool? WayPoints;

    /// <summary>The last waypoint reached; -1 on the way to one that it was sent to.</summary>
    public int WaypointIndex;

    /// <summary>Degrees a second about its own up axis.</summary>
    public float VerticalRotationSpeed;

    /// <summary>Ticks from one start of the timetable to the next.</summary>
    public int FullTimeLoop;
    public Quaternion StartRotation;
    public RigidTransform CurrentFixedRateTransform;
    public RigidTransform PreviousFixedRateTransform;

    public readonly ReadOnlySpan<MovingPlatformWaypointData> Timetable => WayPoints?.BlobArray;
}
