namespace Pexa.Common.MovingPlatform;

/// <summary>Movement of a platform to a waypoint that it was sent to. It is an entity of its own, which is removed on
/// arrival.</summary>
[Sync]
public struct MovingPlatformForceMovement : IComponent
{
    /// <summary>Index of the waypoint in the platform's timetable.</summary>
    public int IndexInBlobArray;
    public Entity TargetEntity;
    public NetworkTick StartMoveTick;
    public NetworkTick EndMoveTick;
    public Vector3 StartPosition;
    public Quaternion StartRotation;
}

/// <summary>Singleton with the template for forced movements.</summary>
public struct MovingPlarformSingleton : IComponent
{
    public Entity Entity;
}
