using System.Numerics;

namespace Engine.Cameras;

/// <summary>Spreads changes over time. After the damping time, one hundredth of a change is left, whatever the frame
/// rate.</summary>
public static class Damping
{
    const float Shortest = 0.0001f;

    /// <summary>Returns the part of a change that happens in this step.</summary>
    public static Vector3 Damp(Vector3 change, float time, float delta) => change * Share(time, delta);

    public static float Damp(float change, float time, float delta) => change * Share(time, delta);

    static float Share(float time, float delta) =>
        time < Shortest ? 1
        : delta < Shortest ? 0
        : 1 - MathF.Exp(-Rate(time) * delta);

    static float Rate(float time) => 4.6051702f / time;

    /// <summary>Returns how far a point lags behind another one, which moved evenly during the step. The result is
    /// exact, so the distance doesn't flicker when frames differ in length.</summary>
    public static float Trail(float behind, float moved, float time, float delta)
    {
        if (time < Shortest)
            return 0;
        if (delta < Shortest)
            return behind + moved;
        var steady = moved / delta / Rate(time);
        return steady + (behind - steady) * MathF.Exp(-Rate(time) * delta);
    }
}
