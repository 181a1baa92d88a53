namespace Pexa.Common.MovingPlatform;

/// <summary>Request for a platform to stop, or to continue from where it stopped.</summary>
public record struct MovingPlatformPauseRequest : IComponent
{
    public Entity Target;
    public bool Pause;
}

/// <summary>Request for a platform to move to one of its waypoints, or to be teleported there.</summary>
public struct MovingPlatformForceMovementRequest : IComponent
{
    public bool Teleport;
    public Entity TargetEntity;
    public int WaipointIndex;

    /// <summary>Speed in metres a second; in degrees a second if the platform only rotates.</summary>
    public float Speed;
}
