namespace Pexa.Common.MovingPlatform;

/// <summary>On a platform that starts in the middle of its timetable, so that it doesn't move in step with
/// others.</summary>
public struct MovingPlatformPhase : IComponent
{
    public int Ticks;
}
