namespace Pexa.Common.MovingPlatform;

/// <summary>On a platform that begins the level some way into its timetable, so that it is out of step with
/// others.</summary>
public struct MovingPlatformPhase : IComponent
{
    public int Ticks;
}
