namespace Pexa.Common.MovingPlatform;

/// <summary>Asks for a platform to stop where it is, or to go on from there.</summary>
public record struct MovingPlatformPauseRequest : IComponent
{
    public Entity Target;
    public bool Pause;
}

/// <summary>Asks for a platform to be at one of its waypoints, at once or after a way there.</summary>
public struct MovingPlatformForceMovementRequest : IComponent
{
    public bool Teleport;
    public Entity TargetEntity;
    public int WaipointIndex;

    /// <summary>Metres a second; degrees a second where the platform only turns.</summary>
    public float Speed;
}
