namespace Pexa.Common.MovingPlatform;

/// <summary>The way of a platform. Once it is laid out in the timetable only <see cref="Rotation"/> makes a difference:
/// it takes the rotations from there too.</summary>
public enum EPlatformMode : byte
{
    None,
    Looping,
    PingPong,
    Rotation,
}
