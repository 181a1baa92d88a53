namespace Pexa.Common.MovingPlatform;

/// <summary>How a platform moves along its route. The timetable already contains the order of the stops; only for
/// <see cref="Rotation"/> does the platform also take its rotations from there.</summary>
public enum EPlatformMode : byte
{
    None,
    Looping,
    PingPong,
    Rotation,
}
