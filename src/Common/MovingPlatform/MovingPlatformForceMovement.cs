namespace Pexa.Common.MovingPlatform;

/// <summary>The way of a platform to a waypoint that it was sent to. An entity of its own, gone on arrival.</summary>
[Sync]
public struct MovingPlatformForceMovement : IComponent
{
    /// <summary>Of the waypoint, in the platform's timetable.</summary>
    public int IndexInBlobArray;
    public Entity TargetEntity;
    public NetworkTick StartMoveTick;
    public NetworkTick EndMoveTick;
    public Vector3 StartPosition;
    public Quaternion StartRotation;
}

/// <summary>The template of forced moves.</summary>
public struct MovingPlarformSingleton : IComponent
{
    public Entity Entity;
}
