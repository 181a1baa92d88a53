namespace Engine.Tweens;

/// <summary>How a change speeds up and slows down. In starts slowly, Out ends slowly, and InOut does both.</summary>
public enum Ease
{
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
}

public static class Eases
{
    /// <summary>Converts a share of the time to a share of the change. Back and Elastic leave the range from 0 to 1 in
    /// between.</summary>
    public static float At(this Ease ease, float t)
    {
        if (t <= 0 || t >= 1 || ease == Ease.Linear)
            return Math.Clamp(t, 0, 1);
        var shape = (int)(ease - 1) / 3;
        return ((int)(ease - 1) % 3) switch
        {
            0 => In(shape, t),
            1 => 1 - In(shape, 1 - t),
            _ => t < 0.5f ? In(shape, 2 * t) / 2 : 1 - In(shape, 2 - 2 * t) / 2,
        };
    }

    static float In(int shape, float t) =>
        shape switch
        {
            0 => 1 - MathF.Cos(t * MathF.PI / 2),
            1 => t * t,
            2 => t * t * t,
            3 => t * t * t * t,
            4 => t * t * t * t * t,
            5 => MathF.Pow(2, 10 * (t - 1)),
            6 => 1 - MathF.Sqrt(1 - t * t),
            7 => t * t * (2.70158f * t - 1.70158f),
            8 => -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * MathF.Tau / 0.3f),
            _ => 1 - Fallen(1 - t),
        };

    /// <summary>The path of a ball that is dropped and bounces three times.</summary>
    static float Fallen(float t)
    {
        const float pull = 7.5625f;
        return t switch
        {
            < 1 / 2.75f => pull * t * t,
            < 2 / 2.75f => pull * Square(t - 1.5f / 2.75f) + 0.75f,
            < 2.5f / 2.75f => pull * Square(t - 2.25f / 2.75f) + 0.9375f,
            _ => pull * Square(t - 2.625f / 2.75f) + 0.984375f,
        };

        static float Square(float x) => x * x;
    }
}
