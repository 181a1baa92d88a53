using Engine.Hosting;

namespace Kestro.Utils;

/// <summary>Lengths of frames that a long stall can't turn into one huge step.</summary>
public static class TimeExtensions
{
    public const float MAX_DELTA_TIME = 0.1f;
    const float Idle = 1f / 60;

    /// <summary>Without running frames, one sixtieth.</summary>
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
