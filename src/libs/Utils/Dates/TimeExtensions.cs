using Engine.Hosting;

namespace Kestro.Utils;

/// <summary>Returns frame times with an upper bound, so that a long pause doesn't cause one huge step.</summary>
public static class TimeExtensions
{
    public const float MAX_DELTA_TIME = 0.1f;
    const float Idle = 1f / 60;

    /// <summary>Returns the frame time, or <paramref name="deltaDefault"/> if it exceeds the bound. Without running
    /// frames it is 1/60 second.</summary>
    public static float GetDeltaTime(float deltaTime, float bound, float deltaDefault) =>
        GameHost.Current == null ? Idle
        : deltaTime < bound ? deltaTime
        : deltaDefault;

    public static float GetBoundDeltaTime() =>
        GetDeltaTime(GameHost.Current?.Time.UnscaledDelta ?? 0, MAX_DELTA_TIME, MAX_DELTA_TIME);

    public static float GetBoundStrongDeltaTime(float bound, float deltaDefault) =>
        GetDeltaTime(GameHost.Current?.Time.Delta ?? 0, bound, deltaDefault);

    public static float ToSeconds(float milliseconds) => milliseconds / 1000;

    public static float ToMiliseconds(float seconds) => seconds * 1000;
}
